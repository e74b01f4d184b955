import { metaKeyPasswordDoor } from '../../app/constants/metaKeys';
import { KEY_TIME_BACKGROUND } from '../../app/constants/storageKeys';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, UserRecord } from '../../app/records';
import { getLocalStorage, setLocalStorage } from '../../app/storage';
import { FunctionCustom } from '../FunctionCustom';

/** How a door tells where it stands: not at all before its height was set, in one figure or in two. */
export const TYPE_DOOR_NONE = 'none';
export const TYPE_DOOR_BASE = 'base';
export const TYPE_DOOR_ADVANCED = 'advanced';

/** A figure above 100 % stands for none. */
const isPercent = (value: unknown) => typeof value === 'number' && value <= 100;

export function getTypeDoor(door: DeviceRecord) {
  if (isPercent(door.pcnslot)) return TYPE_DOOR_ADVANCED;
  return isPercent(door.percent) ? TYPE_DOOR_BASE : TYPE_DOOR_NONE;
}

const seconds = () => Math.round(Date.now() / 1000);

/** Notes when the app went out of sight. */
export const doAppBackground = () => setLocalStorage(KEY_TIME_BACKGROUND, seconds());

/** Leaves the screen of a door with a password when the app was out of sight: it is asked for again. */
export async function doAppActive(
  user: Pick<UserRecord, 'id'>,
  door: DeviceRecord,
  popCount?: number,
) {
  const since = await getLocalStorage<number>(KEY_TIME_BACKGROUND);
  if (since === null || !(seconds() - since >= 1)) return;
  if (!FunctionCustom.isExitsMetaByMetaKey(metaKeyPasswordDoor(user.id, door.id), door)) return;
  if (popCount) RootNavigator.pop(popCount);
  else RootNavigator.goBack();
}
