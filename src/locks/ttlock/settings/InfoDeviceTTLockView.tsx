import { useState } from 'react';
import { flashMessageShowError } from '../../../app/flash';
import { appStore } from '../../../app/store';
import { InfoRow } from '../../../components/rows/InfoRow';
import { getOcsBatterySmartLock } from '../../../components/tiles/battery';
import { changeDevice } from '../../../device/changes';
import type { InfoSectionProps, SettingRow } from '../../../device/family';
import { getLockDataByDevice } from '../../../device/helpers/locks';
import { maySet } from '../../../device/maySet';
import { notifySetting } from '../../../device/notify';
import { lockSdk } from '../../../platform/lockSdk';
import { openAccess } from '../access/AccessScreen';
import { CARD, FINGERPRINT, PASSCODE, wayOf } from '../access/ways';
import { askToOpenThroughCloud } from '../control';
import { PlatformHistoryRow } from './HistoryTTlockScreen';

/** What can be done with a lock of the platform, and who comes in. */
function AccessRows({ device: lock }: InfoSectionProps) {
  const [isOpening, setOpening] = useState(false);
  const open = async () => {
    setOpening(true);
    await askToOpenThroughCloud(lock);
    setOpening(false);
  };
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
      <PlatformHistoryRow lock={lock} />
      <InfoRow
        icon="lock-open-variant-outline"
        title="slock.remoteUnlock"
        isBusy={isOpening}
        onPress={open}
      />
    </>
  );
}

/** It tells its level when it is asked, near the phone. */
function Battery({ device: lock }: InfoSectionProps) {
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
      sub={lock.battery === undefined ? '--' : getOcsBatterySmartLock(lock, true)}
      isBusy={isReading}
      onPress={lockSdk.isPresent ? () => maySet(lock) && read() : undefined}
    />
  );
}

/** A lock of the platform: who comes in, and who hears of it. */
export const platformAccessRows: SettingRow[] = [
  AccessRows,
  notifySetting('RIVOLock.notify'),
  Battery,
];
