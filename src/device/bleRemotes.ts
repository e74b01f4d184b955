import type { DeviceRecord, Id } from '../app/records';

/** A remote that talks over Bluetooth, as the device that it commands reports it; the server knows the rest. */
export interface BleRemote {
  /** bytes, separated by commas */
  mac: string;
  /** battery in percent */
  b?: number;
  /** firmware */
  v?: number;
  name?: string;
  /** id of the remote on the server */
  root_id?: Id;
  timeactive?: string;
  warranty_view?: string;
}

declare module '../app/records' {
  interface DeviceRecord {
    /** changes whenever the device has taken or refused a remote */
    responseRemote?: number;
  }
}

export const remotesOf = ({ listRemoteBle }: DeviceRecord): BleRemote[] =>
  Array.isArray(listRemoteBle) ? listRemoteBle : [];

/** One entry for each address, the newer one in the place of the older. */
export const mergeArrays = <T extends { mac: string }>(known: readonly T[], told: readonly T[]) => [
  ...new Map([...known, ...told].map((remote) => [remote.mac, remote])).values(),
];

const MACS_ONLY = /[,:']/g;
export const normalizeMac = (mac: string) => mac.replace(MACS_ONLY, '');
