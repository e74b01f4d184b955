import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import {
  getLockDataByDevice,
  getTtlockLockIdByDevice,
  isRivolockSavingMode,
} from '../../device/helpers/locks';
import { maySet } from '../../device/maySet';
import { mayControl } from '../../device/rights';
import { lockSdk } from '../../platform/lockSdk';
import { controlTTlockRemote } from './actions';

/** Opens a lock that is near the phone, or locks it. The lock tells its battery with it. */
export async function operateNearby(lock: DeviceRecord, isToOpen: boolean) {
  if (!mayControl(lock)) return;
  const lockData = getLockDataByDevice(lock);
  try {
    const battery = await (isToOpen ? lockSdk.unlock(lockData) : lockSdk.lock(lockData));
    appStore.dispatch(changeDevice(lock, { battery }));
    flashMessageShowSuccess(translate(isToOpen ? 'unlockDoor' : 'lock'));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** how often the cloud tries to reach a lock */
const ATTEMPTS = 4;

async function askCloud(lock: DeviceRecord, attempt = 1): Promise<void> {
  const lockId = getTtlockLockIdByDevice(lock);
  if (lockId === undefined) throw translate('RIVOLock.noLockData');
  await controlTTlockRemote(lockId).catch((error) => {
    if (attempt === ATTEMPTS) throw error;
    return askCloud(lock, attempt + 1);
  });
}

/** Opens it through the lock cloud, which reaches it by Wi-Fi. True when it has. */
export async function openThroughCloud(lock: DeviceRecord): Promise<boolean> {
  if (!maySet(lock)) return false;
  try {
    if (isRivolockSavingMode(lock)) throw translate('RIVOLock.savesPower');
    await askCloud(lock);
    flashMessageShowSuccess(translate('RIVOLock.controlOk'));
    return true;
  } catch (error) {
    flashMessageShowError(error);
    return false;
  }
}
