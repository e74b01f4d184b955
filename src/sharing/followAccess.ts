import { AppState } from 'react-native';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { changeDevice } from '../device/changes';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceInfoApi } from '../device/inDevice';
import { fetchListRoom } from '../device/loading';
import { getDeviceById } from '../device/lookup';
import { isMemberOfSharedHouse, isOwenDevice } from '../device/rights';
import { loadReceivedDevices } from '../house/received';
import { ignoreFailure } from '../platform/ignoreFailure';
import { hasHours, hasVendorCloud } from './access';

/** ms; after this time at the latest, the owner's changes apply in the guest's open app */
const INTERVAL = 30_000;
let timer: ReturnType<typeof setInterval> | undefined;

const rightsIn = ({ permission, share_permission }: DeviceRecord) => ({
  ...(permission && { permission }),
  ...(share_permission && { share_permission }),
});

async function reloadAccess(device: DeviceRecord) {
  const { data } = await getDeviceInfoApi(device.id);
  const { limit_use = '[]' } = data;
  const { hoursZone } = extraOf(data);
  const data_extra = { ...extraOf(getDeviceById(device.id)), hoursZone };
  appStore.dispatch(changeDevice(device, { limit_use, data_extra, ...rightsIn(data) }));
}

/** Reloads the permissions for all devices that are shared individually, in one request. */
async function reloadPermissions(devices: readonly DeviceRecord[]) {
  const entries = await loadReceivedDevices();
  for (const entry of entries) {
    const device = getDeviceById(entry.id);
    const rights = rightsIn(entry);
    if (device && JSON.stringify(rights) !== JSON.stringify(rightsIn(device)))
      appStore.dispatch(changeDevice(device, rights));
  }
  const missing = devices.find(({ id }) => !entries.some((entry) => entry.id === id));
  // If the server refuses this, the house is reloaded.
  if (missing) await getDeviceInfoApi(missing.id);
}

/** In a shared house, all devices have the same permissions, so it is enough to check one. */
async function checkHouse({ id }: DeviceRecord) {
  const { data } = await getDeviceInfoApi(id);
  const device = getDeviceById(id);
  const rights = { ...(device && rightsIn(device)), ...rightsIn(data) };
  if (device && JSON.stringify(rights) !== JSON.stringify(rightsIn(device)))
    appStore.dispatch(fetchListRoom({ isBackground: true }));
}

/** Doors, gates, locks and cameras */
const isSensitive = (device: DeviceRecord) =>
  hasHours(device) || hasVendorCloud(device) || FunctionCustom.isTypeSlock(device.root_type);

/**
 * Keeps the user's permissions for others' devices up to date, and the hours for doors and gates. The server doesn't
 * report changes, and a message about the end of a share can be lost.
 */
export function followAccess(devices: readonly DeviceRecord[]) {
  clearInterval(timer);
  const received = devices.filter((device) => !isOwenDevice(device));
  const sensitive = received.filter(isSensitive);
  const others = received.filter((device) => !isSensitive(device));
  const [other] = others;
  if (received.length === 0) return;
  timer = setInterval(() => {
    if (AppState.currentState === 'background') return;
    for (const one of sensitive) reloadAccess(one).catch(ignoreFailure);
    if (other)
      (isMemberOfSharedHouse() ? checkHouse(other) : reloadPermissions(others)).catch(
        ignoreFailure,
      );
  }, INTERVAL);
}
