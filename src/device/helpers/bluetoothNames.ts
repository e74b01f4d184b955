import type { DeviceRecord } from '../../app/records';
import { asks } from '../kinds';
import { getDeviceListByRootID } from '../lookup';
import { isSupportControlOffline } from './abilities';

interface Advertised {
  name?: string;
  advertising?: { localName?: string };
}

/** "@" follows the root id while a device waits for its set-up, "*" when a lock is ready. */
const WAITING = /[@*]$/;
/** Mesh devices put words about themselves before their id. */
const MESH_WORDS = /^.*svx_.*_/i;

export const getRootIdBySuffixByLocalName = (name: string | null | undefined): string =>
  (name ?? '').replace(WAITING, '').replace(MESH_WORDS, '');
export const getRootIdByPeripheral = (peripheral: Advertised | null | undefined): string =>
  getRootIdBySuffixByLocalName(peripheral?.advertising?.localName || peripheral?.name);
/** Does the name belong to a device that the phone connects to by itself? */
export const isRootIdBluetoothByControl = (name: string | null | undefined): boolean =>
  getDeviceListByRootID(getRootIdBySuffixByLocalName(name)).some(isSupportControlOffline);

const isDoorByAddress = asks(
  ({ sort, road, isFoundById, isWifiOnly }) =>
    sort === 'door' && road !== 'gateway' && !isFoundById && !isWifiOnly,
);
/** Doors with the first Bluetooth board, which are known by their address. */
export const isDoorNrfDevice = (device: DeviceRecord | null | undefined): boolean =>
  isDoorByAddress(device?.root_type);

/** The bytes of a lock's Bluetooth address, as it told them when it was set up. */
export const getMacBleSvxSlock = (lock: DeviceRecord | null | undefined): number[] | undefined =>
  (lock?.macble as { mac?: number[] } | undefined)?.mac;

/** The lock as if it had just been seen nearby: Android can connect to it by its address alone. */
export function getPeripheralExampleByRootId(lock: DeviceRecord) {
  const mac = getMacBleSvxSlock(lock);
  if (!Array.isArray(mac) || mac.length === 0) return null;
  const id = mac
    .map((byte) => byte.toString(16).padStart(2, '0').toUpperCase())
    .reverse()
    .join(':');
  return {
    advertising: {
      isConnectable: true,
      localName: lock.root_id,
      manufacturerData: { CDVType: 'ArrayBuffer', bytes: [], data: 'eaxmple' },
      serviceData: {},
      serviceUUIDs: [],
      txPowerLevel: -2147483648,
    },
    connected: true,
    id,
    name: lock.root_id,
    rssi: -75,
  };
}
