import type { DeviceRemoval } from '../../device/family';
import { getLockDataByDevice, getTtlockLockIdByDevice } from '../../device/helpers/locks';
import { lockSdk } from '../../platform/lockSdk';
import { deleteTtlockDeviceFromTTlockServer } from './actions';
import { giveOwnKeyBack } from './sharing';

/**
 * The owner's lock is made new again, then taken out of the cloud, before the server forgets its lock data:
 * without these nobody could take it into use any more.
 */
export const lockRemoval: DeviceRemoval = {
  async release(lock, { isOwner }) {
    if (!isOwner) return giveOwnKeyBack(lock);
    await lockSdk.resetLock(getLockDataByDevice(lock));
    const lockId = getTtlockLockIdByDevice(lock);
    if (lockId !== undefined) await deleteTtlockDeviceFromTTlockServer(lockId);
  },
  question: 'RIVOLock.removeAnyway',
  // It has been told over Bluetooth.
  reset: () => {},
};
