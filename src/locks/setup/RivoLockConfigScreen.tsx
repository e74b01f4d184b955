import { useEffect, useRef, useState } from 'react';
import { renewUser } from '../../account/session';
import { ROOT_TYPE_SMART_RIVOLOCK } from '../../app/constants/kinds';
import { devices } from '../../app/drawings/devices';
import { errorText, flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { currentUser } from '../../app/session';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { spot } from '../../components/pictures/spot';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { fetchListRoom } from '../../device/loading';
import { getDeviceById } from '../../device/lookup';
import { ConfigBoxView } from '../../onboarding/common/ConfigBoxView';
import { ConfigView } from '../../onboarding/common/ConfigView';
import { CONFIGURE, SAVE } from '../../onboarding/common/steps';
import { useClose } from '../../onboarding/common/useClose';
import { useRun } from '../../onboarding/common/useRun';
import { ConfigSetupDeviceView } from '../../onboarding/naming/ConfigSetupDeviceView';
import { registerRadioDevice } from '../../onboarding/radio/register';
import { keepAwake } from '../../platform/keepAwake';
import { lockSdk } from '../../platform/lockSdk';
import type { FoundLock } from '../../platform/lockSdk/types';
import { QrCode } from '../../sharing/parts/QrCode';
import { NoBluetooth } from '../ttlock/NoBluetooth';
import { ModalSendWifiTTlock } from '../ttlock/settings/ModalSendWifiTTlock';
import { rootIdOf, saveNewLock, takeIntoUse } from '../ttlock/setUp';
import type { NewLock } from '../unfinished';
import { PlatformLockList } from './PlatformLockList';

const picture = spot(devices.lock, 'calm', 'calls');

const noteAccount = () => {
  const user = currentUser();
  if (user) renewUser({ ...user, isHasTTlock: '1' });
};

/** The maker has to know a lock before it leaves the house. One that is known already goes on all the same. */
const registerWithMaker = (lock: FoundLock) =>
  registerRadioDevice(rootIdOf(lock), ROOT_TYPE_SMART_RIVOLOCK).then(
    (id) => flashMessageShowSuccess(`Đăng ký thành công id: ${id}`),
    (error) => {
      if (typeof error !== 'string') throw error;
      flashMessageShowError(error);
    },
  );

/** The maker's word for a lock that he does not know. */
const inWords = (error: string) =>
  error.includes('chưa được đăng ký') ? translate('configDeviceNotSupport') : error;

/** Takes a new lock of the lock platform into the house. */
export const RivoLockConfigScreen = () => <SetUp screens={2} />;
/** The same for the maker's staff, who register the lock first. */
export const CalibRivolockScreen = () => <SetUp screens={1} isStaff />;

interface SetUpProps {
  /** this one and those that led here */
  screens: number;
  isStaff?: boolean;
}

function SetUp({ screens, isStaff }: SetUpProps) {
  const run = useRun();
  const close = useClose(screens);
  const wifi = useRef<SheetHandle>(null);
  const [page, setPage] = useState<'guide' | 'list' | 'run'>('guide');
  const [failure, setFailure] = useState<{ rootId: string; text: string }>();
  const isBluetoothOn = useAppSelector(
    ({ bluetoothControlReducer }) => bluetoothControlReducer.stateBluetoothOfDevice,
  );
  useEffect(keepAwake, []);

  const save = async (lock: NewLock): Promise<void> => {
    setPage('run');
    setFailure(undefined);
    run.reach(SAVE);
    try {
      const records = await saveNewLock(lock, noteAccount);
      appStore.dispatch(fetchListRoom('onboarding'));
      run.complete(records);
    } catch (error) {
      const text = errorText(error);
      setFailure({ rootId: rootIdOf(lock), text });
      run.fail(inWords(text), () => save(lock));
    }
  };
  const add = async (found: FoundLock) => {
    setPage('run');
    run.restart();
    run.reach(CONFIGURE);
    try {
      if (isStaff) await registerWithMaker(found);
      await save(await takeIntoUse(found));
    } catch (error) {
      run.fail(errorText(error), () => setPage('list'));
    }
  };

  const [record] = run.records;
  const body = () => {
    if (record)
      return (
        <ConfigSetupDeviceView
          data={JSON.stringify(run.records)}
          onFinish={() => wifi.current?.open()}
        />
      );
    if (page === 'run')
      return (
        <ConfigView status={run.status} onSubmit={run.retry}>
          {isStaff && failure ? (
            <QrCode text={qrOf(failure)} size={200} label={failure.text} />
          ) : null}
        </ConfigView>
      );
    if (page === 'list') return <PlatformLockList onAdd={add} onGoOn={save} />;
    const canSearch = isBluetoothOn && lockSdk.isPresent;
    return (
      <ConfigBoxView
        picture={picture}
        step={1}
        title={translate('configAPTitleStep1')}
        texts={[translate(isBluetoothOn ? 'RIVOLock.longResetButton' : 'bluetooth.turnOnToScan')]}
        isError={!isBluetoothOn}
        actions={canSearch ? [{ text: translate('next'), onPress: () => setPage('list') }] : []}
      >
        <NoBluetooth />
      </ConfigBoxView>
    );
  };
  return (
    <ScreenFrame title={translate('RIVOLock.setUpTitle')}>
      {body()}
      {record ? (
        <ModalSendWifiTTlock ref={wifi} lock={getDeviceById(record.id) ?? record} onClose={close} />
      ) : null}
    </ScreenFrame>
  );
}

/** What the maker's staff scan when a lock could not be saved. */
const qrOf = ({ rootId, text }: { rootId: string; text: string }) =>
  JSON.stringify({
    ...{ mgs: text, deviceId: rootId, numberChanel: 1 },
    ...{ type: ROOT_TYPE_SMART_RIVOLOCK, key: 'sovelan' },
  });
