import {
  KEY_DATA_BIOMETRIC,
  KEY_DATA_HINT_SDOOR,
  KEY_DATA_TYPE_BIOMETRIC,
  KEY_SET_ENABLE_PERCENT,
} from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { currentUser } from '../app/session';
import { getLocalStorage, getText, setText } from '../app/storage';
import { appStore } from '../app/store';
import { biometrics } from '../platform/biometrics';
import { FunctionCustom } from './FunctionCustom';
import { getAllDeviceByRoom, getDeviceById } from './lookup';
import { updateDevices } from './slices/room';

// How each person wants the screens of his doors. The phone keeps it, not the server.

declare module '../app/records' {
  interface DeviceRecord {
    /** what the phone can tell its owner by: "0" nothing, "1" fingerprint, "2" face */
    typeBiometric?: string;
    isEnableBiometric?: unknown;
    /** whether the door may be opened to a percentage */
    enablePercent?: unknown;
    isHindHint?: unknown;
  }
}

const codes = { none: '0', fingerprint: '1', face: '2' };

export const setTypeBiometric = async () =>
  setText(KEY_DATA_TYPE_BIOMETRIC, codes[await biometrics.kind()]);

type Entry = { user_id: Id } & Record<string, unknown>;

/** Each setting: its field of the record, its key, and the names of device and value in its entries. */
const settings = [
  ['isEnableBiometric', KEY_DATA_BIOMETRIC, 'device_id', 'isEnableBiometric'],
  ['enablePercent', KEY_SET_ENABLE_PERCENT, 'id', 'enable'],
  ['isHindHint', KEY_DATA_HINT_SDOOR, 'device_id', 'isHindHint'],
] as const;

/** Brings the user's settings back into the records of the house. */
export async function getDataBiometric() {
  const typeBiometric = (await getText(KEY_DATA_TYPE_BIOMETRIC)) ?? codes.none;
  const stored = await Promise.all(settings.map(([, key]) => getLocalStorage<Entry[]>(key)));

  const changed = new Set<DeviceRecord>();
  function set(device: DeviceRecord, field: string, value: unknown) {
    if (device[field] === value) return;
    device[field] = value;
    changed.add(device);
  }
  for (const device of getAllDeviceByRoom(appStore.getState().room.room))
    if (FunctionCustom.isTypeDoor(device.root_type)) set(device, 'typeBiometric', typeBiometric);
  settings.forEach(([field, , id, value], index) => {
    for (const entry of stored[index] ?? []) {
      const device = getDeviceById(entry[id] as Id);
      if (device && equalVal(entry.user_id, currentUser()?.id)) set(device, field, entry[value]);
    }
  });
  if (changed.size > 0) appStore.dispatch(updateDevices([...changed]));
}
