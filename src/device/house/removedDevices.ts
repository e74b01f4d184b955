import { debouncePerKey } from '../../app/helpers/values';
import { showAlert } from '../../app/messages/alert';
import { isRefusal } from '../../app/messages/errors';
import { flashMessageShowWarning } from '../../app/messages/flash';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { ignoreFailure } from '../../platform/ignoreFailure';
import { getDeviceInfoApi } from '../changes/inDevice';
import { isFetching } from '../changes/room';
import { getDeviceById } from '../records/lookup';
import { isOwenDevice } from '../rights/rights';
import { reloadInBackground } from './loading';

// Informs users that another user has removed a device or no longer shares it with them. All apps use the same broker
// login and could send a false message, so users are only informed if the server no longer lists the device.

/** Inform the user, by device id. */
const notices = new Map<string, () => void>();
/** Names of devices that are no longer shared. One dialog reports them all, because the owner can share whole rooms. */
const endedShares: string[] = [];
/** Devices that the server denies to the user although it lists them in the house. */
const refusedIds = new Set<string>();

let isReloadDue = false;

/** Reloads the house once, although there are messages about each device of a room or house that is no longer shared. */
function reloadSoon() {
  isReloadDue = true;
  debouncePerKey('removed devices', () => {
    isReloadDue = false;
    reloadInBackground();
  });
}

/**
 * Called when a message reports that a device is no longer shared with the user. Commands to shared devices wait until the
 * server has confirmed it.
 */
export function checkShareEnd({ id, name }: DeviceRecord) {
  if (notices.has(id)) return;
  notices.set(id, () => endedShares.push(name));
  appStore.dispatch(isFetching());
  reloadSoon();
}

/** Reloads the house if it still contains a device that the server refuses. */
export function reloadIfListed(id: string) {
  if (refusedIds.has(id) || !getDeviceById(id)) return;
  refusedIds.add(id);
  reloadSoon();
}

/** Call this if a device doesn't respond: another phone may have removed it or set it up again. */
export async function checkIsCurrent(device: DeviceRecord) {
  const { id, name: nameDevice, topicsub } = device;
  if (notices.has(id)) return;
  try {
    const { data } = await getDeviceInfoApi(id);
    // Since its last setup, the device has used other topics.
    if (data && data.topicsub !== topicsub) reloadInBackground();
  } catch (error) {
    if (!isRefusal(error)) return ignoreFailure(error);
    const text = isOwenDevice(device) ? 'deviceRemoved' : 'deviceRemovedShare';
    notices.set(id, () => flashMessageShowWarning(translate(text, { nameDevice })));
  }
}

/** Informs the user of each device that is gone. Called after the devices were loaded. */
export function showRemovedDevices() {
  // The message about a device may have arrived after this load. It has started another one, which decides.
  const isLoadingAgain = isReloadDue || appStore.getState().room.isFetch;
  for (const [id, inform] of notices) {
    const isGone = !getDeviceById(id);
    if (isGone) inform();
    if (isGone || !isLoadingAgain) notices.delete(id);
  }
  const nameDevice = endedShares.splice(0).join(', ');
  if (nameDevice)
    showAlert({
      title: translate('deviceRemovedShare', { nameDevice }),
      buttons: [{ text: translate('ok') }],
    });
  for (const id of refusedIds) if (!getDeviceById(id)) refusedIds.delete(id);
}

export function clearRemovedDevices() {
  notices.clear();
  refusedIds.clear();
}
