import { ROOT_TYPE_RADA } from '../../app/constants/kinds';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import { getAllDeviceByRoom } from '../../device/lookup';
import { rootExtraOf } from '../../device/rootExtra';

/** The radar itself; its relay is a record of its own. */
export const isRadarItself = ({ root_type, type }: DeviceRecord) =>
  root_type === ROOT_TYPE_RADA && type === ROOT_TYPE_RADA;

export const radarsIn = (rooms: readonly RoomRecord[] | null | undefined): DeviceRecord[] =>
  getAllDeviceByRoom(rooms).filter(isRadarItself);

/** The Bluetooth address by which others know a radar, or what follows it; empty until somebody has told it. */
export const bluetoothMacOf = (device: DeviceRecord): string =>
  device.mac_bt || String(rootExtraOf(device).mac_bt ?? '');

const digits = (mac: string) => mac.replace(/[^\da-f]/gi, '').toLowerCase();
export const isSameMac = (one: string, other: string) => digits(one) === digits(other);

export const findRadar = (radars: readonly DeviceRecord[], mac: string | undefined) =>
  mac ? radars.find((radar) => isSameMac(bluetoothMacOf(radar), mac)) : undefined;
