import {
  DEVICE_ROLE_OWNER,
  KEY_ALL_PERMISSION_ACCEPTED,
  KEY_FULL_PERMISSION,
  KEY_PERMISSION_CONTROL,
  KEY_ROLE_ADMIN,
  KEY_ROLE_AGENT,
  KEY_ROLE_AGENT_ACCOUNT_TEST,
  KEY_ROLE_USER_DEMO,
  OWEN_ROLE_HOUSE,
  type Permission,
  SHARE_ROLE_HOUSE,
} from '../app/constants/roles';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal, isTextEmpty } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id, Numeric, UserRecord } from '../app/records';
import { currentHouse, currentUser } from '../app/session';
import { type TextKey, translate } from '../app/texts/translate';
import { houseNow } from '../app/time';

/**
 * What the signed-in person may do. A shared device says it twice: `share_permission` is the level that
 * settings ask for, `permission` the list of single rights. The two are granted apart and stay apart.
 */

type Device = DeviceRecord | null | undefined;

const refuse = (message: TextKey) => {
  flashMessageShowWarning(translate(message));
  return false;
};

/** A staff account. */
export const isUserAdmin = (user: Partial<UserRecord> | null | undefined): boolean =>
  equalVal(user?.role_id, KEY_ROLE_ADMIN);
/** An agency, which sells and installs devices. */
export const isUserAgent = (user: Partial<UserRecord> | null | undefined): boolean =>
  equalVal(user?.role_id, KEY_ROLE_AGENT);
export const isUserAgentAccountTest = (user: Partial<UserRecord> | null | undefined): boolean =>
  equalVal(user?.role_id, KEY_ROLE_AGENT_ACCOUNT_TEST);
/** A visitor who tries the app on a demo house. */
export const isUserDemo = (user: Partial<UserRecord> | null | undefined): boolean =>
  equalVal(user?.role_id, KEY_ROLE_USER_DEMO);

export const isOwenHouseRoom = (homeRole: Numeric | undefined): boolean =>
  equalVal(homeRole, OWEN_ROLE_HOUSE);
/** True when the person owns the current house. */
export const isOwenHouse = (): boolean => isOwenHouseRoom(currentHouse()?.home_role);
/** True when the current house belongs to somebody else, who shared it with the person. */
export const isMemberOfSharedHouse = (
  house: Pick<HouseRecord, 'home_role'> | null = currentHouse(),
): boolean => equalVal(house?.home_role, SHARE_ROLE_HOUSE);

/** May he change the current house? Staff may change every house. */
export function checkPermissionHouse(warn = true): boolean {
  if (isUserAdmin(currentUser()) || isOwenHouse()) return true;
  return warn && isMemberOfSharedHouse() ? refuse('noAdmin') : false;
}

export const isOwenDevice = (device: Device): boolean =>
  equalVal(device?.device_role, DEVICE_ROLE_OWNER);

/** Can he end his hold on the device? What came with a shared house goes with it. */
export const mayRemove = (device: Device): boolean =>
  isOwenDevice(device) || !isMemberOfSharedHouse();

/** Owner, or somebody with whom the device is shared in full. */
export const checkPermissionWithNoMsg = (device: Device): boolean =>
  isOwenDevice(device) || equalVal(device?.share_permission, KEY_FULL_PERMISSION);

/** The same, and says so when he may not. */
export const checkPermission = (device: Device, message: TextKey = 'noAdmin'): boolean =>
  checkPermissionWithNoMsg(device) || refuse(message);

function listOf(permission: unknown): unknown[] {
  if (typeof permission !== 'string') return Array.isArray(permission) ? permission : [];
  try {
    const list = JSON.parse(permission);
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

/** Does he hold this one right on the device? The owner holds them all. */
export function checkAllowByPermission(
  device: Device,
  permission: Permission,
  warn = false,
  _caller?: unknown,
  message: TextKey = 'noAdmin',
): boolean {
  if (isOwenDevice(device)) return true;
  const granted = listOf(device?.permission);
  if (granted.includes(permission) || granted.includes(KEY_ALL_PERMISSION_ACCEPTED)) return true;
  return warn ? refuse(message) : false;
}

interface TimeWindow {
  time_start: string;
  time_end: string;
  user?: Id[];
}

const minutesOf = (time: string) => {
  const [hours, minutes] = time.split(':').map(Number);
  return (hours ?? 0) * 60 + (minutes ?? 0);
};

/**
 * Doors and gates can be shared for certain hours only. Whoever is named in a window may operate the
 * device inside his windows; whoever is named in none may do so at any time.
 */
export function isInTimeLimit(device: Device, user = currentUser(), now = houseNow()): boolean {
  const text = device?.limit_use;
  if (isTextEmpty(text)) return true;
  let windows: TimeWindow[];
  try {
    windows = JSON.parse(text);
    if (!Array.isArray(windows)) return windows === null;
  } catch {
    // Nobody knows whom it limits.
    return false;
  }
  const own = windows.filter((window) => window.user?.some((id) => equalVal(id, user?.id)));
  const minute = now.getHours() * 60 + now.getMinutes();
  return (
    own.length === 0 ||
    own.some((window) => {
      const start = minutesOf(window.time_start);
      const end = minutesOf(window.time_end);
      return start <= end ? start <= minute && minute <= end : minute >= start || minute <= end;
    })
  );
}

/** May he operate the device now? Says so when he may not. */
export function mayControl(device: DeviceRecord): boolean {
  if (!checkAllowByPermission(device, KEY_PERMISSION_CONTROL, true)) return false;
  return isOwenDevice(device) || isInTimeLimit(device) || refuse('cannotControlTime');
}
