import type { WebSocket } from 'ws';
import type {
  FromRadio,
  RadioService,
  RadioServices,
  ToRadio,
} from '../../src/platform/radio/types';
import type { Device } from '../devices/device';
import { Air } from '../peripherals/air';
import { bluetoothRadio } from './bluetooth';
import { type CameraWorld, camerasRadio, videoRadio } from './cameras';
import { contactsRadio } from './contacts';
import { locksRadio } from './locks';
import { type Announced, mdnsRadio } from './mdns';
import { type PushService, pushService } from './push';
import { tcpRadio } from './tcp';
import { udpRadio } from './udp';
import { type AccessPoint, networksRadio, wifiRadio } from './wifi';

/** One open channel, as the radio behind it sees it. */
export interface Tell<S extends RadioService> {
  event(event: RadioServices[S]['event']): void;
  close(error?: string): void;
}

/** A radio of the phone: opens a channel and gives back what the app may do with it. */
export type Radio<S extends RadioService> = (
  wanted: RadioServices[S]['with'],
  tell: Tell<S>,
) => { send?(message: RadioServices[S]['send']): void; close(): void };

interface Phone {
  /** the phone's own address in the simulated house's network */
  address: string;
  /** what the devices of that network announce over mDNS at this moment */
  announced?: () => readonly Announced[];
  /** what its Bluetooth reaches at this moment */
  air?: () => Air;
  /** Wi-Fi networks of devices that it can join at this moment */
  accessPoints?: () => readonly AccessPoint[];
  /** what is in the simulated house at this moment */
  devices?: () => Iterable<Device>;
  /** of the camera maker's cloud */
  cameraAccounts?: CameraWorld['accounts'];
  /** sends the push messages of the simulated cloud */
  pushes?: PushService;
}

/**
 * Plays the radios of the phones that run in a browser. Gives a function that takes each WebSocket which
 * reaches the path "/radio".
 */
export function phoneRadio({
  address,
  announced = () => [],
  air = () => new Air(),
  accessPoints = () => [],
  devices = () => [],
  cameraAccounts = () => new Map(),
  pushes = pushService(),
}: Phone) {
  const cameras = { devices, accounts: cameraAccounts };
  const radios: { [S in RadioService]: Radio<S> } = {
    udp: udpRadio(address),
    tcp: tcpRadio,
    mdns: mdnsRadio(announced),
    wifi: wifiRadio(accessPoints),
    networks: networksRadio(accessPoints),
    push: pushes.radio,
    bluetooth: bluetoothRadio(air),
    contacts: contactsRadio,
    locks: locksRadio({ devices, isBluetoothOn: () => air().isOn }),
    cameras: camerasRadio(cameras),
    video: videoRadio(cameras),
  };

  return (link: WebSocket) => {
    const open = new Map<number, ReturnType<Radio<never>>>();
    const post = (message: FromRadio) => {
      if (link.readyState === link.OPEN) link.send(JSON.stringify(message));
    };

    link.on('message', (data) => {
      const message: ToRadio = JSON.parse(String(data));
      const { channel } = message;
      if ('open' in message) {
        const radio = radios[message.open] as Radio<RadioService>;
        const ends = radio(message.with, {
          event: (event) => post({ channel, event }),
          close: (error) => {
            open.delete(channel);
            post({ channel, close: true, error });
          },
        });
        open.set(channel, ends);
      } else if ('send' in message) open.get(channel)?.send?.(message.send as never);
      else {
        open.get(channel)?.close();
        open.delete(channel);
      }
    });
    link.on('close', () => {
      for (const channel of open.values()) channel.close();
      open.clear();
    });
  };
}
