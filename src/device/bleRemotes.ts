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

/** A remote on the server, which keeps its name. */
export interface ServerRemote {
  id: Id;
  /** bytes, separated by colons */
  mac: string;
  name?: string;
  timeactive?: string;
  warranty_view?: string;
}

declare module '../app/records' {
  interface DeviceRecord {
    /** changes whenever the device has taken or refused a remote */
    responseRemote?: number;
    listRemoteBle?: BleRemote[];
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
export const isSameRemote = (a: { mac: string }, b: { mac: string }) =>
  normalizeMac(a.mac) === normalizeMac(b.mac);
/** As devices are told it: six pairs with colons between them. */
export const macOfRemote = ({ mac }: { mac: string }) =>
  (
    normalizeMac(mac)
      .match(/^[\da-f]{12}$/i)?.[0]
      .match(/../g) ?? mac.split(',')
  ).join(':');

/** percent */
const LOW_BATTERY = 20;
export const hasLowBattery = ({ b = 0 }: BleRemote) => b < LOW_BATTERY;

/** A remote with what the server knows of it. */
export function joinServerRemote(remote: BleRemote, list: readonly ServerRemote[] = []): BleRemote {
  const known = list.find((entry) => isSameRemote(entry, remote));
  if (!known) return remote;
  const { id: root_id, name, timeactive, warranty_view } = known;
  return { ...remote, root_id, name: name || remote.name, timeactive, warranty_view };
}
