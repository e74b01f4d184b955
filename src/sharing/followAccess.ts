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
import { isMemberOfSharedHouse, isOwenDevice, mayControl } from '../device/rights/rights';
import { ignoreFailure } from '../platform/ignoreFailure';
import { hasHours, hasVendorCloud } from './access';

/** ms */
const INTERVAL = 30_000;
let timer: ReturnType<typeof setInterval> | undefined;
/** Others' doors, gates, locks and cameras in the current house */
let sensitive: readonly DeviceRecord[] = [];

const rightsIn = ({ permission, share_permission }: DeviceRecord) => ({
  ...(permission && { permission }),
  ...(share_permission && { share_permission }),
});

function changeAccess(device: DeviceRecord, fields: Partial<DeviceRecord>) {
  const wasAllowed = mayControl(device, 'later');
  appStore.dispatch(changeDevice(device, fields));
  // The car and widgets control devices without the app. Loading the house updates what they contain.
  if (mayControl(device, 'later') !== wasAllowed) reloadInBackground();
}

async function reloadAccess(device: DeviceRecord) {
  const { data } = await getDeviceInfoApi(device.id);
  const { limit_use = '[]' } = data;
  const { hoursZone } = extraOf(data);
  const data_extra = { ...extraOf(getDeviceById(device.id)), hoursZone };
  changeAccess(device, { limit_use, data_extra, ...rightsIn(data) });
}

/** Reloads the permissions for another device. */
async function checkRights({ id }: DeviceRecord) {
  const { data } = await getDeviceInfoApi(id);
  const device = getDeviceById(id);
  if (!device) return;
  const rights = { ...rightsIn(device), ...rightsIn(data) };
  if (JSON.stringify(rights) === JSON.stringify(rightsIn(device))) return;
  changeAccess(device, rights);
  // In a shared house, the permissions for all devices have changed.
  if (isMemberOfSharedHouse()) reloadInBackground();
}

/** Doors, gates, locks and cameras */
const isSensitive = (device: DeviceRecord) =>
  hasHours(device) || hasVendorCloud(device) || FunctionCustom.isTypeSlock(device.root_type);

/** Checks a device immediately. */
export async function checkAccessNow(device: DeviceRecord) {
  if (!isOwenDevice(device)) await (isSensitive(device) ? reloadAccess : checkRights)(device);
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
      if (one) checkRights(one).catch(ignoreFailure);
  }, INTERVAL);
}
