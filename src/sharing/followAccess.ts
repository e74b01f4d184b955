import { AppState } from 'react-native';
import { NOTIFY_TYPE_SHARE_DEVICE } from '../app/constants/pushes';
import type { PushMessage } from '../app/manifest';
import { openRoutes } from '../app/navigation/pages';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { changeDevice } from '../device/changes/changeDevice';
import { getDeviceInfoApi } from '../device/changes/inDevice';
import { reloadInBackground } from '../device/house/loading';
import { FunctionCustom } from '../device/kinds/FunctionCustom';
import { extraOf } from '../device/records/extraOf';
import { getDeviceById } from '../device/records/lookup';
import { isOwenDevice } from '../device/rights/rights';
import { ignoreFailure } from '../platform/ignoreFailure';
import { hasHours, hasVendorCloud } from './access';

/** ms */
const INTERVAL = 30_000;
let timer: ReturnType<typeof setInterval> | undefined;
/** Others' doors, gates, locks and cameras in the current house */
let sensitive: readonly DeviceRecord[] = [];

/** What the owner lets the user do with a device, as text */
const accessIn = ({ permission, share_permission, limit_use }: DeviceRecord) =>
  [permission, share_permission, limit_use || '[]'].join();

/** Reloads what the owner lets the user do with a device. */
async function reloadAccess({ id }: DeviceRecord) {
  const { data } = await getDeviceInfoApi(id);
  const device = getDeviceById(id);
  if (!device) return;
  const before = accessIn(device);
  const { limit_use } = data;
  // The server may leave these out, or send null.
  const permission = data.permission || device.permission;
  const share_permission = data.share_permission || device.share_permission;
  const data_extra = { ...extraOf(device), hoursZone: extraOf(data).hoursZone };
  appStore.dispatch(changeDevice(device, { limit_use, permission, share_permission, data_extra }));
  // In a shared house, the permissions for all devices have changed. Loading it also updates what the car and widgets
  // contain, which control devices without the app.
  if (accessIn(device) !== before) reloadInBackground();
}

/** Doors, gates, locks and cameras */
const isSensitive = (device: DeviceRecord) =>
  hasHours(device) || hasVendorCloud(device) || FunctionCustom.isTypeSlock(device.root_type);

/** Checks a device immediately. */
export async function checkAccessNow(device: DeviceRecord) {
  if (!isOwenDevice(device)) await reloadAccess(device);
}

function checkSensitive() {
  for (const one of sensitive) reloadAccess(one).catch(ignoreFailure);
}

/**
 * Call this when a push message arrives. If an owner changes a guest's permissions, the server reports a new share, and
 * the guest must not be able to open a lock until the next check.
 */
export function checkAccessOnPush({ data }: PushMessage) {
  if (data.notifyType === NOTIFY_TYPE_SHARE_DEVICE) checkSensitive();
}

const hasOpenPage = ({ id }: DeviceRecord) =>
  openRoutes().some(({ params }) => (params as { deviceId?: string } | undefined)?.deviceId === id);

/**
 * Keeps the user's permissions for others' devices up to date, and the hours for doors and gates. The server doesn't
 * report all changes, and its messages can be lost.
 */
export function followAccess(devices: readonly DeviceRecord[]) {
  clearInterval(timer);
  const received = devices.filter((device) => !isOwenDevice(device));
  sensitive = received.filter(isSensitive);
  const others = received.filter((device) => !isSensitive(device));
  let turn = 0;
  if (received.length === 0) return;
  timer = setInterval(() => {
    if (AppState.currentState === 'background') return;
    checkSensitive();
    // A guest may have dozens of lamps, so check one of them at a time, and the one whose page is open.
    for (const one of new Set([others[turn++ % others.length], others.find(hasOpenPage)]))
      if (one) reloadAccess(one).catch(ignoreFailure);
  }, INTERVAL);
}
