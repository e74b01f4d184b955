import { useState } from 'react';
import { showAlert } from '../../app/alert';
import { VER_ALLOW_SET_NOTIFY } from '../../app/constants/sensors';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { ModalTextInput } from '../../components/ModalTextInput';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import type { InfoSectionProps } from '../../device/family';
import { ThiefCmd } from '../../device/frames/ThiefCmd';
import { fetchListRoom } from '../../device/loading';
import { mayTellSetting } from '../../device/maySet';
import { hiddenDevice } from '../../device/requests';
import { changeNotify } from '../notify';
import { tellSetting } from '../tell';
import { ModalPirSenThief } from './ModalPirSenThief';

const isOn = (value: unknown) => equalVal(value, 1);

/** How an anti-theft alarm guards the house. */
export function SettingThiefView({ device }: InfoSectionProps) {
  const mayChange = () => mayTellSetting(device);
  const [isSilencing, setSilencing] = useState(false);
  const silence = async () => {
    if (!mayChange()) return;
    setSilencing(true);
    await tellSetting(device, ThiefCmd.getCmdSetTurnOffAlarm());
    setSilencing(false);
  };
  return (
    <>
      <ModeRow device={device} />
      <InfoRow
        icon="volume-off"
        title="thief.turnOffSiren"
        isBusy={isSilencing}
        onPress={silence}
      />
      <SettingSwitch
        icon="motion-sensor"
        text={translate('thief.sensor')}
        value={isOn(device.en)}
        mayChange={mayChange}
        onChange={(value) => tellSetting(device, ThiefCmd.setTurnOnOffSensor(value ? 1 : 0))}
      />
      <SettingSwitch
        icon="remote"
        text={translate('thief.infrared')}
        value={isOn(device.ir)}
        mayChange={mayChange}
        onChange={(value) => tellSetting(device, ThiefCmd.setTurnOnOffIr(value ? 1 : 0))}
      />
      <SettingSwitch
        icon="electric-switch"
        text={translate('thief.relay')}
        sub={translate('thief.relayHint')}
        value={equalVal(device.relay, ThiefCmd.ROLE_ON)}
        mayChange={mayChange}
        onChange={(value) => changeRole(device, value)}
      />
      <NotifyRow device={device} />
      <SoundRow device={device} />
      <SensitivityRow device={device} />
      <AddressRow device={device} />
      <HistoryRow device={device} />
    </>
  );
}

interface RowProps {
  device: DeviceRecord;
}

function ModeRow({ device }: RowProps) {
  const [isSaving, setSaving] = useState(false);
  const modes = [
    { value: ThiefCmd.MODE_ANTI_THEFT, text: translate('antiTheftMode') },
    { value: ThiefCmd.MODE_GUEST, text: translate('guestNotificationMode') },
  ];
  const choose = async (mode: number) => {
    setSaving(true);
    const isDone = await tellSetting(device, ThiefCmd.setOperatingMode(mode));
    setSaving(false);
    if (isDone) flashMessageShowSuccess(translate('success'));
  };
  return (
    <SettingChoice
      icon="shield-home-outline"
      text={translate('thief.mode')}
      sub={modes.find(({ value }) => equalVal(value, device.sm))?.text}
      choices={modes}
      mayChange={() => mayTellSetting(device)}
      isSaving={isSaving}
      onChoose={choose}
    />
  );
}

/** With a role the relay follows the sensor. Without one it is no device of the house any more. */
async function changeRole(device: DeviceRecord, hasRole: boolean) {
  try {
    await hiddenDevice(currentUser()?.token_id ?? '', device.root_id, hasRole ? 0 : 1);
  } catch (error) {
    return flashMessageShowError(error);
  }
  const role = hasRole ? ThiefCmd.ROLE_ON : ThiefCmd.ROLE_NONE;
  const isDone = await tellSetting(device, ThiefCmd.getCmdSetRole(role));
  appStore.dispatch(fetchListRoom());
  if (isDone && hasRole)
    showAlert({
      title: translate('notify'),
      message: translate('thiefRoleText'),
      buttons: [{ text: translate('ok') }],
    });
}

/** Older alarms leave it to the server to tell people. */
function NotifyRow({ device }: RowProps) {
  const isOlder = Number(device.version) < VER_ALLOW_SET_NOTIFY;
  const change = (value: boolean) => {
    if (isOlder || value) changeNotify(device, value);
    if (!isOlder) tellSetting(device, ThiefCmd.setNotification(value ? 1 : 0));
  };
  return (
    <SettingSwitch
      icon="bell-ring-outline"
      text={translate('receiveNotify')}
      value={isOn(isOlder ? device.enable_notify : device.tb)}
      mayChange={() => mayTellSetting(device)}
      onChange={change}
    />
  );
}

/** Of the guest mode. */
function SoundRow({ device }: RowProps) {
  const count = Number(device.sound_size) || 0;
  if (count === 0) return null;
  const sounds = Array.from({ length: count }, (_, value) => ({
    value,
    text: `${translate('sound')} ${value + 1}`,
  }));
  return (
    <SettingChoice
      icon="music-note-outline"
      text={translate('thief.guestSound')}
      sub={sounds.find(({ value }) => equalVal(value, device.sound))?.text}
      choices={sounds}
      mayChange={() => mayTellSetting(device)}
      onChoose={(sound) => tellSetting(device, ThiefCmd.setSoundGuestMode(sound))}
    />
  );
}

function SensitivityRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <InfoRow
        icon="tune-variant"
        title="sensitivity_setting"
        onPress={() => mayTellSetting(device) && setOpen(true)}
      />
      <ModalPirSenThief device={device} isVisible={isOpen} onHind={() => setOpen(false)} />
    </>
  );
}

const PART = '(25[0-5]|2[0-4]\\d|1?\\d?\\d)';
const ADDRESS = new RegExp(`^${PART}(\\.${PART}){3}$`);

/** A wrong address would cut the alarm off. */
function AddressRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  const [error, setError] = useState('');
  const [isSaving, setSaving] = useState(false);
  const { staticIp = '' } = device;
  const save = async (text: string) => {
    const ip = text.trim();
    if (ip === staticIp) return setError(translate('ipAlreadyExists'));
    if (!ADDRESS.test(ip)) return setError(translate('invalidIP'));
    setError('');
    setSaving(true);
    const isDone = await tellSetting(device, ThiefCmd.getCmdSetIpStatic(ip));
    setSaving(false);
    if (isDone) setOpen(false);
  };
  const open = () => {
    if (!mayTellSetting(device)) return;
    setError('');
    setOpen(true);
  };
  return (
    <>
      <InfoRow icon="ip-network-outline" title="thief.staticIp" sub={staticIp} onPress={open} />
      <ModalTextInput
        isVisible={isOpen}
        title={translate('thief.staticIp')}
        text={staticIp}
        yesText={translate('save')}
        isLoading={isSaving}
        errMessage={error}
        keepTextAfterSubmit
        TextInputViewProps={{ keyboardType: 'numbers-and-punctuation' }}
        onHind={() => setOpen(false)}
        onSubmit={save}
      />
    </>
  );
}
