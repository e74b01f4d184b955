import type { BluetoothCall, BluetoothNews } from '../bluetooth/overRadio';
import type { CameraCall, CameraNews } from '../cameraSdk/steps';
import type { CameraView } from '../cameraSdk/types';
import type { Contact } from '../contacts/types';
import type { LockCall, LockNews } from '../lockSdk/steps';
import type { MdnsService } from '../mdns/types';
import type { PushMessage } from '../push/types';
import type { UdpAddress } from '../udp/types';

/**
 * What a browser has no radio for goes over one WebSocket to the simulator, which plays the phone's radios.
 * Every message is one JSON object. The app opens a channel with a number of its own choice, names the
 * service and what it wants of it; from then on both sides send on that channel what the service defines,
 * until either closes it. Bytes are written as hex.
 *
 *     app    {"channel":4,"open":"tcp","with":{"host":"127.0.0.1","port":7100}}
 *     radio  {"channel":4,"event":{"is":"open"}}
 *     app    {"channel":4,"send":{"bytes":"0aff"}}
 *     radio  {"channel":4,"close":true,"error":"ECONNRESET"}
 *
 * Another service adds its line to this table.
 */
export interface RadioServices {
  udp: {
    with: { port: number };
    send: UdpAddress & { bytes: string };
    event: { is: 'ready' } | ({ is: 'datagram'; bytes: string } & UdpAddress);
  };
  tcp: {
    with: { host: string; port: number };
    send: { bytes: string };
    event: { is: 'open' } | { is: 'data'; bytes: string };
  };
  /** closes only on request */
  mdns: {
    with: { type: string; protocol: 'tcp' | 'udp' };
    send: never;
    event: MdnsService;
  };
  /** a device's access point; the phone is in it while the channel is open */
  wifi: {
    with: { name: string; password: string };
    send: never;
    event: 'joined';
  };
  /** the names of the networks around */
  networks: {
    with: object;
    send: never;
    event: string[];
  };
  push: {
    with: { token: string; topics: string[] };
    send: { subscribe?: string; unsubscribe?: string };
    event: PushMessage;
  };
  contacts: {
    with: object;
    send: never;
    event: Contact[];
  };
  bluetooth: {
    with: object;
    send: BluetoothCall;
    event: BluetoothNews;
  };
  /** one channel a step of the lock platform's SDK */
  locks: {
    with: LockCall;
    send: never;
    event: LockNews;
  };
  /** one channel a call of the camera maker's SDK */
  cameras: {
    with: CameraCall;
    send: never;
    event: CameraNews | { is: 'saved'; name: string; picture: string };
  };
  /** what a camera sees, as SVG pictures; something else may be wanted on the way */
  video: {
    with: VideoWanted;
    send: VideoWanted;
    event: string;
  };
}

/** a camera of the maker's cloud, or the address of a stream */
export type VideoWanted = CameraView | { address: string; isMute: boolean };

export type RadioService = keyof RadioServices;

export type ToRadio =
  | {
      [S in RadioService]: { channel: number; open: S; with: RadioServices[S]['with'] };
    }[RadioService]
  | { channel: number; send: RadioServices[RadioService]['send'] }
  | { channel: number; close: true };

export type FromRadio =
  | { channel: number; event: RadioServices[RadioService]['event'] }
  | { channel: number; close: true; error?: string };
