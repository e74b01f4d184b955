import { confirm } from '../../app/alert';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import { getLockDataByDevice, isRivolockSavingMode } from '../../device/helpers/locks';
import { maySet } from '../../device/maySet';
import { mayControl } from '../../device/rights';
import { lockSdk } from '../../platform/lockSdk';
import { controlTTlockRemote } from './actions';
import { insist } from './insist';
import { lockIdOf } from './lockData';

/** Opens a lock that is near the phone, or locks it. The lock tells its battery with it. */
export async function operateNearby(lock: DeviceRecord, isToOpen: boolean) {
  if (!mayControl(lock)) return;
  const lockData = getLockDataByDevice(lock);
  try {
    const battery = await (isToOpen ? lockSdk.unlock(lockData) : lockSdk.lock(lockData));
    appStore.dispatch(changeDevice(lock, { battery }));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** how often the cloud tries to reach a lock */
const ATTEMPTS = 4;
/** in the words of the cloud */
const HAS_NO_WIFI = 'Network not configed. Please config the network and try again.';

/** Opens it through the lock cloud, which reaches it by Wi-Fi. Fails with a text. */
export async function openThroughCloud(lock: DeviceRecord): Promise<void> {
  if (isRivolockSavingMode(lock)) throw translate('RIVOLock.savesPower');
  const lockId = lockIdOf(lock);
  await insist(() => controlTTlockRemote(lockId), ATTEMPTS).catch((error) => {
    throw error === HAS_NO_WIFI ? translate('slock.wifiSetupRemoteUnlock') : error;
  });
}

/** Does so after a question: whoever stands at the door can come in. */
export async function askToOpenThroughCloud(lock: DeviceRecord): Promise<void> {
  if (!maySet(lock)) return;
  const isSure = await confirm({
    title: translate('slock.askUnlock', { name: lock.name }),
    message: translate('slock.remoteControlQuestion'),
    ok: translate('unLockDoor'),
    cancel: translate('slock.keepLocked'),
  });
  if (!isSure) return;
  await openThroughCloud(lock).then(
    () => flashMessageShowSuccess(translate('RIVOLock.controlOk')),
    flashMessageShowError,
  );
}
