import { flashMessageShowSuccess } from '../../../app/flash';
import type { DeviceRecord } from '../../../app/records';
import { appStore } from '../../../app/store';
import { translate } from '../../../app/texts/translate';
import { changeDevice } from '../../../device/changes';
import { changeDataExtra } from '../../../device/dataExtra';
import { extraOf } from '../../../device/extraOf';
import { getLockDataByDevice } from '../../../device/helpers/locks';
import { lockSdk } from '../../../platform/lockSdk';
import { updateSettingRivoLock } from '../actions';
import { keepLockData, lockIdOf, shareLockData } from '../lockData';

/** What the lock has said is kept for everybody who has it. */
async function note(lock: DeviceRecord, fields: { savingMode?: boolean; remoteControl?: boolean }) {
  const known = extraOf(lock);
  const isNew = Object.entries(fields).some(([name, value]) => known[name] !== value);
  if (isNew) await changeDataExtra(lock, (extra) => void Object.assign(extra, fields));
}

const noteInTime = (...noted: Parameters<typeof note>) =>
  void note(...noted).catch(() => {
    // The lock itself is right; it is asked again the next time.
  });

export async function readPowerSaving(lock: DeviceRecord): Promise<boolean> {
  const savingMode = await lockSdk.getSwitch(getLockDataByDevice(lock), 'powerSaving');
  appStore.dispatch(changeDevice(lock, { savingMode }));
  noteInTime(lock, { savingMode });
  return savingMode;
}

/** What the cloud is told of a changed Wi-Fi setting, whatever its new value. */
const WIFI_SETTING = [10, 2, 1] as const;

export async function savePower(lock: DeviceRecord, savingMode: boolean) {
  await lockSdk.setSwitch(getLockDataByDevice(lock), 'powerSaving', savingMode);
  appStore.dispatch(changeDevice(lock, { savingMode }));
  noteInTime(lock, { savingMode });
  updateSettingRivoLock(lockIdOf(lock), ...WIFI_SETTING).then(
    () => flashMessageShowSuccess(translate('settingSuccess')),
    () => {
      // The lock has it all the same.
    },
  );
}

export async function readRemoteUnlock(lock: DeviceRecord): Promise<boolean> {
  const remoteControl = await lockSdk.getRemoteUnlock(getLockDataByDevice(lock));
  noteInTime(lock, { remoteControl });
  return remoteControl;
}

/** Lets the cloud open the lock. Both steps give new lock data, and the codes from before are void. */
export async function allowRemoteUnlock(lock: DeviceRecord) {
  const first = await lockSdk.setRemoteUnlock(getLockDataByDevice(lock), true);
  await keepLockData(lock, first);
  try {
    await keepLockData(lock, await lockSdk.resetPasscodes(first));
  } finally {
    await shareLockData(lock);
  }
  noteInTime(lock, { remoteControl: true });
}
