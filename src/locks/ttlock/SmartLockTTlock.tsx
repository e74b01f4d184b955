import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { KEY_NAME_NAV_POWER_SAVING_MODE_RIVOLOCK_SCREEN } from '../../app/constants/routes';
import { isIos } from '../../app/helpers/phone';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/buttons/AppButton';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { LoadingViewSmall } from '../../components/fetched/LoadingViewSmall';
import { Reminder } from '../../components/notices/Reminder';
import { TextView } from '../../components/TextView';
import { getOcsBatterySmartLock } from '../../components/tiles/battery';
import { changeDevice } from '../../device/changes';
import { isRivolockSavingMode } from '../../device/helpers/locks';
import { isOwenDevice } from '../../device/rights';
import { lockSdk } from '../../platform/lockSdk';
import { HeldOpen } from '../parts/HeldOpen';
import { LockButton } from '../parts/LockButton';
import { LockFrame } from '../parts/LockFrame';
import { askToOpenThroughCloud, operateNearby } from './control';
import { NoBluetooth } from './NoBluetooth';
import { PlatformHistoryRow } from './settings/HistoryTTlockScreen';
import { loadPassageMode } from './settings/passage';
import { readPowerSaving } from './settings/switches';
import { takeOwnKey } from './sharing';

declare module '../../app/records' {
  interface DeviceRecord {
    /** the owner has closed the notice about that */
    savingModeHiden?: boolean;
  }
}

/** Opens and locks a lock of the lock platform: near it, or through the platform's cloud. */
export const SmartLockTTlock = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <Control lock={lock} />}</IfDevice>
);

function Control({ lock }: { lock: DeviceRecord }) {
  const styles = useStyles();
  const [isLoading, setLoading] = useState(false);
  const [isKeyMissing, setKeyMissing] = useState(false);
  // Without the platform's SDK only its cloud reaches the lock.
  const { isPresent } = lockSdk;
  const open = useEffectEvent(async () => {
    // Only on iOS a lock tells it at once.
    if (isIos && isPresent)
      readPowerSaving(lock).catch(() => {
        // What the record says stays.
      });
    loadPassageMode(lock).catch(() => {
      // What this phone knew stays.
    });
    setLoading(!isOwenDevice(lock) && !lock.ownLockData);
    // When nobody can say, he can try it with what the record holds.
    setKeyMissing(!(await takeOwnKey(lock).catch(() => true)));
    setLoading(false);
  });
  useEffect(() => void open(), []);

  return (
    <LockFrame
      lock={lock}
      history={<PlatformHistoryRow lock={lock} />}
      reminders={<SavingReminder lock={lock} />}
      button={(isSmall) => (
        <LockButton
          name={lock.name}
          icon="key-variant"
          // These locks do not tell how they are.
          isUnlocked={false}
          isSmall={isSmall}
          onUnlock={() => (isPresent ? operateNearby(lock, true) : askToOpenThroughCloud(lock))}
          onLock={isPresent ? () => operateNearby(lock, false) : undefined}
        />
      )}
    >
      <NoBluetooth />
      <View style={styles.words}>
        {isLoading ? (
          <View style={styles.loading}>
            <LoadingViewSmall />
            <TextView text={translate('RIVOLock.getDataRemote')} style={styles.text} />
          </View>
        ) : null}
        <TextView
          text={translate(
            isKeyMissing
              ? 'RIVOLock.noKeyYet'
              : isPresent
                ? 'RIVOLock.desButtonUnlock'
                : 'RIVOLock.desButtonAfar',
          )}
          style={styles.text}
        />
        <HeldOpen mode={lock.passageMode} />
        {lock.battery === undefined ? null : (
          <TextView text={getOcsBatterySmartLock(lock)} style={styles.text} />
        )}
      </View>
      {isPresent && !isRivolockSavingMode(lock) ? <RemoteButton lock={lock} /> : null}
    </LockFrame>
  );
}

/** Wi-Fi empties the batteries of a lock that is always in reach. */
function SavingReminder({ lock }: { lock: DeviceRecord }) {
  const screen = KEY_NAME_NAV_POWER_SAVING_MODE_RIVOLOCK_SCREEN;
  const isShown =
    lockSdk.isPresent &&
    isOwenDevice(lock) &&
    isRivolockSavingMode(lock) === false &&
    !lock.savingModeHiden;
  if (!isShown) return null;
  return (
    <Reminder
      text={translate('RIVOLock.warningSavingMode')}
      onHide={() => appStore.dispatch(changeDevice(lock, { savingModeHiden: true }))}
      onPress={() => RootNavigator.navigate(screen, { deviceId: lock.id })}
    />
  );
}

function RemoteButton({ lock }: { lock: DeviceRecord }) {
  const [isBusy, setBusy] = useState(false);
  const open = async () => {
    setBusy(true);
    await askToOpenThroughCloud(lock);
    setBusy(false);
  };
  return <AppButton text={translate('slock.remoteUnlock')} loading={isBusy} onPress={open} />;
}

const useStyles = makeStyles((palette) => ({
  words: { alignItems: 'center', gap: space.xs },
  loading: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  text: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
}));
