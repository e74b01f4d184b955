import type { DeviceRecord } from '../app/records';
import type { RootState } from '../app/store';
import type { DeviceReply } from './family';

/**
 * The roads to a device that lie outside this folder. Their owners plug them in through their manifest.
 * To send a command call `sendCommand` of `mqtt/send.ts`: it takes the first road that reaches the device.
 */
interface BleRoad {
  /** root ids of the devices with a live Bluetooth link */
  connectedIds: () => readonly string[];
  /**
   * Sends over the device's open session; false when it has none. A lock without one is sought then, except
   * with `noScan`.
   */
  send: (device: DeviceRecord, command: string, noScan: boolean) => boolean;
}

export interface DoorRoad {
  /** root id of the door whose own Wi-Fi the phone has joined */
  joinedId: () => string | undefined;
  /** Sends over that Wi-Fi; false when the phone is not in the Wi-Fi of this door. */
  send: (device: DeviceRecord, command: string, noScan: boolean) => boolean;
}

interface GatewayRoad {
  /** Reads what a gateway says, for itself or for a device behind it. */
  onReply: (reply: DeviceReply) => void;
}

export interface Roads {
  gateway?: GatewayRoad;
  ble?: BleRoad;
  door?: DoorRoad;
}

const roads: Roads = {};

export const installRoads = (added: Roads) => void Object.assign(roads, added);

export const gatewayRoad = (): GatewayRoad | undefined => roads.gateway;
export const bleRoad = (): BleRoad | undefined => roads.ble;
export const doorRoad = (): DoorRoad | undefined => roads.door;

/** Root ids of the devices that answer over Bluetooth, whatever becomes of the broker. */
export const idsOnBluetooth = (): readonly string[] => roads.ble?.connectedIds() ?? [];

/** The broker is there, or a gateway in the house. */
export const reachesDevices = ({ socket, tcp }: RootState): boolean =>
  !!socket.socket?.isConnected() || !!tcp.socket;
