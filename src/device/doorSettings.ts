import {
  KEY_DATA_BIOMETRIC,
  KEY_DATA_HINT_SDOOR,
  KEY_DATA_TYPE_BIOMETRIC,
} from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { currentUser } from '../app/session';
import { getLocalStorage, getText, setLocalStorage, setText } from '../app/storage';
import { appStore } from '../app/store';
import { biometrics } from '../platform/biometrics';
import { FunctionCustom } from './FunctionCustom';
import { kindOf } from './kinds';
import { getAllDeviceByRoom, getDeviceById } from './lookup';
import { updateDevices } from './slices/room';

/** Can somebody outside open the door in an emergency, once that is allowed? */
export function knowsEmergency({ root_type, version }: DeviceRecord): boolean {
  const since = kindOf(root_type)?.opensInEmergencyFrom;
  return since === 0 || Number(version) >= (since ?? Number.NaN);
}

// How each person wants the screens of his doors. The phone keeps it, not the server.

declare module '../app/records' {
  interface DeviceRecord {
    /** what the phone can tell its owner by: "0" nothing, "1" fingerprint, "2" face */
    typeBiometric?: string;
    isEnableBiometric?: unknown;
    /** he does not want the hint on the screen of the door */
    isHindHint?: unknown;
  }
}

const codes = { none: '0', denied: '2', fingerprint: '1', face: '2' };

export const setTypeBiometric = async () =>
  setText(KEY_DATA_TYPE_BIOMETRIC, codes[await biometrics.kind()]);

type Setting = 'isEnableBiometric' | 'isHindHint';
type Entry = { user_id: Id; device_id: Id } & Pick<DeviceRecord, Setting>;

/** Each setting, by its field of the record, and where its entries are kept. */
const keys: Record<Setting, string> = {
  isEnableBiometric: KEY_DATA_BIOMETRIC,
  isHindHint: KEY_DATA_HINT_SDOOR,
};

/** Keeps how the user wants the screens of a door or gate. */
export async function keepDoorSetting(device: DeviceRecord, field: Setting, value: boolean) {
  const user_id = currentUser()?.id ?? '';
  const known = (await getLocalStorage<Entry[]>(keys[field])) ?? [];
  const others = known.filter(
    (entry) => !equalVal(entry.device_id, device.id) || !equalVal(entry.user_id, user_id),
  );
  await setLocalStorage(keys[field], [
    ...others,
    { device_id: device.id, user_id, [field]: value },
  ]);
  await getDataBiometric();
}

/** Brings the user's settings back into the records of the house. */
export async function getDataBiometric() {
  const typeBiometric = (await getText(KEY_DATA_TYPE_BIOMETRIC)) ?? codes.none;
  const stored = await Promise.all(
    (Object.keys(keys) as Setting[]).map(
      async (field) => [field, (await getLocalStorage<Entry[]>(keys[field])) ?? []] as const,
    ),
  );

  const changed = new Set<DeviceRecord>();
  function set<Field extends Setting | 'typeBiometric'>(
    device: DeviceRecord,
    field: Field,
    value: DeviceRecord[Field],
  ) {
    if (device[field] === value) return;
    device[field] = value;
    changed.add(device);
  }
  for (const device of getAllDeviceByRoom(appStore.getState().room.room))
    if (FunctionCustom.isTypeDoor(device.root_type)) set(device, 'typeBiometric', typeBiometric);
  for (const [field, entries] of stored)
    for (const entry of entries) {
      const device = getDeviceById(entry.device_id);
      if (device && equalVal(entry.user_id, currentUser()?.id)) set(device, field, entry[field]);
    }
  if (changed.size > 0) appStore.dispatch(updateDevices([...changed]));
}
