import { AppState } from 'react-native';
import { isRefusal } from '../app/errors';
import type { DeviceRecord } from '../app/records';
import { myToken } from '../app/session';
import { appStore } from '../app/store';
import { changeDevice } from '../device/changes';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceInfoApi } from '../device/inDevice';
import { AFTER_CHANGE, fetchListRoom } from '../device/loading';
import { isOwenDevice } from '../device/rights';
import { ignoreFailure } from '../platform/ignoreFailure';
import { hasHours, hasVendorCloud } from './access';

/** ms; after this time at the latest, the owner's changes apply in the guest's open app */
const INTERVAL = 30_000;
let timer: ReturnType<typeof setInterval> | undefined;

/** Ids of devices for which the house was reloaded because the server refused access. */
const refusedIds = new Set<string>();

async function reloadAccess(device: DeviceRecord) {
  try {
    const { data } = await getDeviceInfoApi(device.id, myToken());
    const { limit_use = '[]', permission, share_permission } = data;
    const rights = {
      ...(permission && { permission }),
      ...(share_permission && { share_permission }),
    };
    appStore.dispatch(changeDevice(device, { limit_use, ...rights }));
    refusedIds.delete(device.id);
  } catch (error) {
    if (!isRefusal(error) || refusedIds.has(device.id)) return ignoreFailure(error);
    // The device may no longer be shared with the user.
    refusedIds.add(device.id);
    appStore.dispatch(fetchListRoom(AFTER_CHANGE));
  }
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
    if (AppState.currentState !== 'background') for (const one of received) void reloadAccess(one);
  }, INTERVAL);
}
