import { KEY_DATA_BIOMETRIC } from '../../app/constants/storageKeys';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { getLocalStorage, setLocalStorage } from '../../app/storage';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import { biometrics } from '../../platform/biometrics';

interface Entry {
  device_id: Id;
  user_id: Id;
  isEnableBiometric: boolean;
}

/** Whether the phone may let its owner pass in place of the pattern. */
export async function knowMeByMyself(door: DeviceRecord, isEnableBiometric: boolean) {
  if (isEnableBiometric && (await biometrics.kind()) === 'none')
    return flashMessageShowError(translate('biometricNotSupport'));
  const user_id = currentUser()?.id ?? '';
  const known = (await getLocalStorage<Entry[]>(KEY_DATA_BIOMETRIC)) ?? [];
  const others = known.filter(
    (entry) => !equalVal(entry.device_id, door.id) || !equalVal(entry.user_id, user_id),
  );
  await setLocalStorage(KEY_DATA_BIOMETRIC, [
    ...others,
    { device_id: door.id, user_id, isEnableBiometric },
  ]);
  appStore.dispatch(changeDevice(door, { isEnableBiometric }));
}
