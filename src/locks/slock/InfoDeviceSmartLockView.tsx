import { useEffect, useEffectEvent, useState } from 'react';
import { confirm } from '../../app/alert';
import {
  KEY_HUB_OF_LOCK_SCREEN,
  KEY_SLOCK_CREDENTIALS_SCREEN,
  KEY_SLOCK_ONE_TIME_SCREEN,
  KEY_SLOCK_PASSAGE_MODE_SCREEN,
} from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice } from '../../components/SettingRows';
import { getOcsBatterySmartLock } from '../../components/tiles/battery';
import { changeDevice } from '../../device/changes';
import { extraOf } from '../../device/extraOf';
import type { InfoSectionProps } from '../../device/family';
import { maySet } from '../../device/maySet';
import { CARD, credentialsOf, FINGERPRINT, PASSWORD } from '../credentials/credential';
import { getDataUnlock } from '../credentials/requests';
import { leaveHub } from '../hub/membership';
import { AutoLockModal, autoLockText } from '../parts/AutoLockModal';
import { askLock, operateFromAfar } from './command';
import { readPassageMode } from './passageMode';
import { SmartLockCmd } from './SmartLockCmd';
import type { LockTimes } from './words';

interface PartProps {
  lock: DeviceRecord;
}

/** The settings of the maker's lock on its information page. */
export function InfoDeviceSmartLockView({ device: lock }: InfoSectionProps) {
  return (
    <>
      {lock.battery === undefined ? null : (
        <InfoRow icon="battery" title="slock.battery" sub={getOcsBatterySmartLock(lock)} />
      )}
      <People lock={lock} />
      <Behaviour lock={lock} />
      <Hub lock={lock} />
      {lock.camera_info ? (
        <InfoRow
          icon="cctv-off"
          title="slock.removeCamera"
          onPress={() => maySet(lock) && removeCamera(lock)}
        />
      ) : null}
    </>
  );
}

const methods: { type: number; icon: string; title: TextKey }[] = [
  { type: PASSWORD, icon: 'dialpad', title: 'slock.managerPsw' },
  { type: CARD, icon: 'nfc', title: 'slock.managerNFC' },
  { type: FINGERPRINT, icon: 'fingerprint', title: 'slock.managerFingerprint' },
];

/** Who may open it. Not everybody with whom the lock is shared may see their codes. */
function People({ lock }: PartProps) {
  const isKnown = !!lock.dataSvxLock;
  const load = useEffectEvent(() => void getDataUnlock(lock).catch(() => {}));
  useEffect(() => {
    if (!isKnown) load();
  }, [isKnown]);
  const open = (route: string, params?: object) =>
    maySet(lock) && RootNavigator.navigate(route, { device: lock, ...params });
  return (
    <>
      {methods.map(({ type, ...row }) => (
        <InfoRow
          key={type}
          {...row}
          sub={isKnown ? String(credentialsOf(lock, type).length) : undefined}
          onPress={() => open(KEY_SLOCK_CREDENTIALS_SCREEN, { type })}
        />
      ))}
      <InfoRow
        icon="lock-clock"
        title="slock.managerPswOnlyOne"
        onPress={() => open(KEY_SLOCK_ONE_TIME_SCREEN)}
      />
    </>
  );
}

/** As the lock takes it; it reports any number from 0 to 15. */
const volumes: { value: number; text: TextKey }[] = [
  { value: 0, text: 'slock.mute' },
  { value: 5, text: 'slock.low' },
  { value: 10, text: 'slock.average' },
  { value: 15, text: 'slock.high' },
];
export const getNameVolume = (volume: number | undefined) =>
  volume !== undefined && volume >= 0
    ? translate((volumes.find(({ value }) => volume <= value) ?? volumes[3])?.text as TextKey)
    : '--';

function Behaviour({ lock }: PartProps) {
  const [isChoosing, setChoosing] = useState(false);
  const [isSaving, setSaving] = useState(false);
  const { timeAutoLock } = lock;
  const passage = readPassageMode(extraOf(lock).passageMode as LockTimes | undefined);
  const setVolume = async (volume: number) => {
    setSaving(true);
    await askLock(lock, SmartLockCmd.getCmdSetVolume(volume)).catch(flashMessageShowError);
    setSaving(false);
  };
  return (
    <>
      <InfoRow
        icon="door-open"
        title="RIVOLock.passageMode"
        sub={translate(passage.isOn ? 'on' : 'off')}
        onPress={() =>
          maySet(lock) && RootNavigator.navigate(KEY_SLOCK_PASSAGE_MODE_SCREEN, { device: lock })
        }
      />
      <SettingChoice
        icon="volume-high"
        text={translate('slock.volume')}
        sub={getNameVolume(lock.volume)}
        choices={volumes.map(({ value, text }) => ({ value, text: translate(text) }))}
        mayChange={() => maySet(lock)}
        isSaving={isSaving}
        onChoose={setVolume}
      />
      <InfoRow
        icon="timer-lock-outline"
        title="slock.autoLock"
        sub={timeAutoLock ? autoLockText(timeAutoLock) : '--'}
        onPress={() => maySet(lock) && setChoosing(true)}
      />
      <AutoLockModal
        isVisible={isChoosing}
        onClose={() => setChoosing(false)}
        known={timeAutoLock || undefined}
        least={5}
        most={60}
        onSave={(seconds) => askLock(lock, SmartLockCmd.sendCmdSetTimeAutoLock(seconds))}
      />
    </>
  );
}

/** What the hub adds, in whose care the lock is. */
function Hub({ lock }: PartProps) {
  const { hubId, nameHub } = extraOf(lock);
  const leave = async () => {
    const isSure = await confirm({
      title: translate('HubLock.conFirmDelete'),
      message: translate('HubLock.deleteLock', { name: lock.name }),
      ok: translate('confirm'),
      cancel: translate('cancel'),
      destructive: true,
    });
    if (!isSure) return;
    await leaveHub(lock).then(
      () => flashMessageShowSuccess(translate('success')),
      flashMessageShowError,
    );
  };
  return (
    <>
      <InfoRow
        icon="home-lock"
        title="HubLock.hubOfLock"
        sub={hubId ? String(nameHub ?? '') : translate('notSelect')}
        onPress={() => RootNavigator.navigate(KEY_HUB_OF_LOCK_SCREEN, { device: lock })}
      />
      {hubId ? (
        <>
          <InfoRow
            icon="lock-open-variant-outline"
            title="slock.remoteUnlock"
            onPress={() => operateFromAfar(lock, true)}
          />
          <InfoRow
            icon="lock-outline"
            title="slock.remoteLock"
            onPress={() => operateFromAfar(lock, false)}
          />
          <InfoRow
            icon="link-off"
            title="HubLock.conFirmDelete"
            onPress={() => maySet(lock) && leave()}
          />
        </>
      ) : null}
    </>
  );
}

async function removeCamera(lock: DeviceRecord) {
  const isSure = await confirm({
    title: translate('notify'),
    message: translate('slock.removeCameraQuestion'),
    ok: translate('ok'),
    cancel: translate('cancel'),
  });
  if (!isSure) return;
  try {
    const { message } = await RequestClient.post(ApiUrlTable.urlDeleteCameraFromDevice(), {
      token_id: currentUser()?.token_id ?? '',
      device_id: lock.id,
    });
    appStore.dispatch(changeDevice(lock, { camera_info: undefined }));
    flashMessageShowSuccess(message);
  } catch (error) {
    flashMessageShowError(error);
  }
}
