import { flashMessageShowSuccess } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { extraOf } from '../../device/extraOf';
import { maySet } from '../../device/maySet';
import { PassageForm } from '../parts/PassageForm';
import { askLock } from './command';
import { type PassageMode, readPassageMode, tellPassageMode } from './passageMode';
import { SmartLockCmd } from './SmartLockCmd';
import type { LockTimes } from './words';

/** The hours in which the maker's lock stays open for everybody. */
export const PassageModeSlockScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>
    {(lock) => (
      <PassageForm
        known={readPassageMode(extraOf(lock).passageMode as LockTimes | undefined)}
        onSave={(mode) => save(lock, mode)}
      />
    )}
  </IfDevice>
);

async function save(lock: DeviceRecord, mode: PassageMode) {
  if (!maySet(lock)) return;
  const { startTime, endTime, dow } = tellPassageMode(mode);
  await askLock(lock, SmartLockCmd.sendCmdSetInfoPassageMode(startTime, endTime, dow));
  flashMessageShowSuccess(translate('settingSuccess'));
  RootNavigator.goBack();
}
