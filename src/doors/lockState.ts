import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { changeDevice } from '../device/changes/changeDevice';
import { getDeviceInfoApi } from '../device/changes/inDevice';
import { getDeviceById } from '../device/records/lookup';
import { DoorNumberCodeMQTT as Codes } from './codes';

/**
 * Reads the state of the lock from the door's last action on the server, such as {"turn":4}. The door itself only
 * reports the lock when it changes.
 */
export function lockOf({ value }: Pick<DeviceRecord, 'value'>) {
  const [, action] = /^\{"turn":"?(\d+)/.exec(value ?? '') ?? [];
  if (!action) return undefined;
  return Number(action) === Codes.lock_door ? Codes.lock_door : Codes.unlock_door;
}

/** Whether a command locks or unlocks the door. */
export const isLockCommand = (command: string) =>
  [Codes.lock_door, Codes.unlock_door].includes(JSON.parse(command).sdr);

/** Loads the state of the lock if the door hasn't confirmed a change. Until then, the door isn't shown as locked. */
export async function reloadLock(door: DeviceRecord) {
  const show = (lockStatus?: number) => appStore.dispatch(changeDevice(door, { lockStatus }));
  show();
  const { data } = await getDeviceInfoApi(door.id);
  // The door may have reported its lock in the meantime.
  if (getDeviceById(door.id)?.lockStatus === undefined) show(lockOf(data));
}
