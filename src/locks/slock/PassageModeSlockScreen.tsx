import type { DeviceRecord } from '../../app/records';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { extraOf } from '../../device/extraOf';
import type { LockTimes } from '../../device/frames/lockWords';
import { PassageForm } from '../parts/PassageForm';
import { keepInLock } from './command';
import { type PassageMode, readPassageMode, tellPassageMode } from './passageMode';
import { SmartLockCmd } from './SmartLockCmd';

/** The hours in which the maker's lock stays open for everybody. */
export const PassageModeSlockScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>
    {(lock) => (
      <PassageForm
        lock={lock}
        known={readPassageMode(extraOf(lock).passageMode as LockTimes | undefined)}
        onSave={(mode) => save(lock, mode)}
      />
    )}
  </IfDevice>
);

async function save(lock: DeviceRecord, mode: PassageMode) {
  const { startTime, endTime, dow } = tellPassageMode(mode);
  await keepInLock(lock, SmartLockCmd.sendCmdSetInfoPassageMode(startTime, endTime, dow));
}
