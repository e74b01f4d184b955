import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { DeviceStatus } from './DeviceStatus';
import { isOf } from './kinds';

declare module '../app/records' {
  interface DeviceRecord {
    /** of an air-conditioner's remote */
    brand?: { id: Numeric; name_en?: string } | null;
  }
}

// Small questions about a record that many screens ask.

export const isSwitchTurnOn = ({ value }: DeviceRecord): boolean =>
  equalVal(value, DeviceStatus.DEVICE_SWITCH_TURN_VALUE_ON);

/** Corner of a tile that is a switch as a whole. */
export const switchCorner = (device: DeviceRecord) => ({ isOn: isSwitchTurnOn(device) });

const { DEVICE_REQUITE_UPDATE_ESP: REQUIRED, DEVICE_NEW_VERSION_ESP: OFFERED } = DeviceStatus;
/** IR remotes have no firmware; their status is that of their hub. */
const isRemote = isOf('remote');
const hasFirmware = ({ root_type: kind }: DeviceRecord) => !isRemote(kind);

export const checkOptionUpdateESP = (device: DeviceRecord): boolean =>
  hasFirmware(device) && device.status === OFFERED;
export const checkUpdateESP = (device: DeviceRecord): boolean =>
  hasFirmware(device) && (device.status === OFFERED || device.status === REQUIRED);
export const checkUpdateESPRequite = (device: DeviceRecord): boolean =>
  hasFirmware(device) && !!(device.isRequiteUpdateEsp || device.isRequiteUpdateBle);

export const getRoomNameDevice = (device: DeviceRecord | null | undefined): string =>
  (device &&
    appStore.getState().room.room?.findLast(({ id }) => equalVal(id, device.room_id))?.name) ??
  '';

/** Brand of an air-conditioner's remote. */
export const getNameBrandAC = (device: DeviceRecord | null | undefined): string =>
  device?.brand?.name_en ?? '';
