import { useState } from 'react';
import { KEY_RIVOLOCK_HISTORY_SCREEN } from '../../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../../app/flash';
import { equalVal } from '../../../app/helpers/values';
import { RootNavigator } from '../../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../../app/records';
import { RequestClient } from '../../../app/server/RequestClient';
import { ApiUrlTable } from '../../../app/server/urls';
import { currentUser } from '../../../app/session';
import { appStore } from '../../../app/store';
import { translate } from '../../../app/texts/translate';
import { InfoRow } from '../../../components/InfoRow';
import { SettingSwitch } from '../../../components/SettingRows';
import { getOcsBatterySmartLock } from '../../../components/tiles/battery';
import { changeDevice } from '../../../device/changes';
import type { InfoSectionProps } from '../../../device/family';
import { getLockDataByDevice } from '../../../device/helpers/locks';
import { maySet } from '../../../device/maySet';
import { isOwenDevice, isUserAdmin } from '../../../device/rights';
import { lockSdk } from '../../../platform/lockSdk';
import { openAccess } from '../access/AccessScreen';
import { CARD, FINGERPRINT, PASSCODE, wayOf } from '../access/ways';
import { askToOpenThroughCloud } from '../control';

/** What can be done with a lock of the platform, and who comes in. */
export function InfoDeviceTTLockViewMemo({ device: lock }: InfoSectionProps) {
  const [isOpening, setOpening] = useState(false);
  const open = async () => {
    setOpening(true);
    await askToOpenThroughCloud(lock);
    setOpening(false);
  };
  const showHistory = () =>
    isOwenDevice(lock) || isUserAdmin(currentUser())
      ? RootNavigator.navigate(KEY_RIVOLOCK_HISTORY_SCREEN, { device: lock })
      : flashMessageShowWarning(translate('noOwenDevice'));
  return (
    <>
      {[PASSCODE, CARD, FINGERPRINT].map((method) => (
        <InfoRow
          key={method}
          icon={wayOf(method).icon}
          title={wayOf(method).title}
          onPress={() => maySet(lock) && openAccess(lock, method)}
        />
      ))}
      <InfoRow icon="history" title="RIVOLock.history" onPress={showHistory} />
      <InfoRow
        icon="lock-open-variant-outline"
        title="slock.remoteUnlock"
        isBusy={isOpening}
        onPress={open}
      />
      <SettingSwitch
        icon="bell-ring-outline"
        text={translate('RIVOLock.notify')}
        value={equalVal(lock.enable_notify, 1)}
        mayChange={() => maySet(lock)}
        onChange={(isOn) => void changeNotify(lock, isOn)}
      />
      <Battery lock={lock} />
    </>
  );
}

async function changeNotify(lock: DeviceRecord, isOn: boolean) {
  const enable = isOn ? 1 : 0;
  try {
    await RequestClient.post(ApiUrlTable.changeNotifyDevice(), {
      ...{ token_id: currentUser()?.token_id ?? '', device_id: lock.id, enable },
    });
    appStore.dispatch(changeDevice(lock, { enable_notify: enable }));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** It tells its level when it is asked, near the phone. */
function Battery({ lock }: { lock: DeviceRecord }) {
  const [isReading, setReading] = useState(false);
  const read = async () => {
    setReading(true);
    await lockSdk
      .getBattery(getLockDataByDevice(lock))
      .then((battery) => appStore.dispatch(changeDevice(lock, { battery })))
      .catch(flashMessageShowError);
    setReading(false);
  };
  return (
    <InfoRow
      icon="battery"
      title="slock.battery"
      sub={lock.battery === undefined ? '--' : getOcsBatterySmartLock(lock)}
      isBusy={isReading}
      onPress={lockSdk.isPresent ? () => maySet(lock) && read() : undefined}
    />
  );
}
