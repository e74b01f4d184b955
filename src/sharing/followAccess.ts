import { AppState } from 'react-native';
import type { DeviceRecord } from '../app/records';
import { myToken } from '../app/session';
import { appStore } from '../app/store';
import { changeDevice } from '../device/changes';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceInfoApi } from '../device/inDevice';
import { isOwenDevice } from '../device/rights';
import { ignoreFailure } from '../platform/ignoreFailure';
import { hasHours, hasVendorCloud } from './access';

/** ms; after this time at the latest, the owner's changes apply in the guest's open app */
const INTERVAL = 30_000;
let timer: ReturnType<typeof setInterval> | undefined;

async function reloadAccess(device: DeviceRecord) {
  const { data } = await getDeviceInfoApi(device.id, myToken());
  const { limit_use = '[]', permission, share_permission } = data;
  const rights = {
    ...(permission && { permission }),
    ...(share_permission && { share_permission }),
  };
  appStore.dispatch(changeDevice(device, { limit_use, ...rights }));
}

/** Doors, gates, locks and cameras */
const isSensitive = (device: DeviceRecord) =>
  hasHours(device) || hasVendorCloud(device) || FunctionCustom.isTypeSlock(device.root_type);

/**
 * Keeps the user's permissions and hours for others' doors, gates, locks and cameras up to date. The server doesn't
 * report changes, and a message about the end of a share can be lost.
 */
export function followAccess(devices: readonly DeviceRecord[]) {
  clearInterval(timer);
  const received = devices.filter((device) => isSensitive(device) && !isOwenDevice(device));
  if (received.length === 0) return;
  timer = setInterval(() => {
    if (AppState.currentState === 'background') return;
    for (const one of received) reloadAccess(one).catch(ignoreFailure);
  }, INTERVAL);
}
