import { metaKeyPasswordDoor, passwordGate } from '../../app/constants/metaKeys';
import { KEY_INFO_DEVICE, KEY_NAME_GATE_ROUTER_SETTING_SETTING } from '../../app/constants/routes';
import { FlagGlobal } from '../../app/flags';
import { convertPasswordDoor } from '../../app/helpers/bytes';
import { fieldsOf } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { deleteMetaDevice } from '../../app/server/meta';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { addMeta } from '../../device/changes';
import { FunctionCustom } from '../../device/FunctionCustom';
import { kindOf } from '../../device/kinds';
import { getDeviceById } from '../../device/lookup';
import type { DeviceScreen } from '../../device/screens';
import { updateDevice } from '../../device/slices/room';

// A person's own pattern for a door or gate. It guards the screens of this app; the device knows nothing of it.

const LEAST_POINTS = 3;
export const isLongEnough = (pattern: string) => pattern.length >= LEAST_POINTS;

/** Under which the server keeps it. */
const keyOf = (device: DeviceRecord) =>
  (FunctionCustom.isTypeDoor(device.root_type) ? metaKeyPasswordDoor : passwordGate)(
    currentUser()?.id ?? '',
    device.id,
  );
const entryOf = (device: DeviceRecord) =>
  device.meta?.find(({ meta_key }) => meta_key === keyOf(device));

/** `pass` holds the digest of the pattern and the id of its entry. */
const partsOf = (device: DeviceRecord): [digest?: string, entryId?: string] => {
  if (device.pass) return String(device.pass).split('_') as [string, string];
  const entry = entryOf(device);
  return [entry?.value, entry && String(entry.id)];
};

export const isPattern = (device: DeviceRecord, pattern: string): boolean =>
  partsOf(device)[0] === convertPasswordDoor(pattern);

/** Saves the pattern; fails with what the server says. */
export const savePattern = (device: DeviceRecord, pattern: string) =>
  new Promise<void>((resolve, reject) => {
    void addMeta(
      device,
      keyOf(device),
      convertPasswordDoor(pattern),
      false,
      null,
      resolve,
      reject,
      true,
    );
  });

export async function removePattern(device: DeviceRecord) {
  const [, entryId] = partsOf(device);
  if (entryId) await deleteMetaDevice(entryId);
  const now = getDeviceById(device.id);
  if (!now) return;
  const key = keyOf(now);
  now.pass = 0;
  now.meta = now.meta?.filter(({ meta_key }) => meta_key !== key);
  delete fieldsOf(now)[key];
  FlagGlobal.isChangePswDoor = true;
  appStore.dispatch(updateDevice(now));
}

/** The screen that the pattern stands before. */
export const guardedRoute = ({ root_type: kind }: DeviceRecord, type?: string): DeviceScreen =>
  type === 'Setting'
    ? KEY_NAME_GATE_ROUTER_SETTING_SETTING
    : (kindOf(kind)?.guarded ?? KEY_INFO_DEVICE);
