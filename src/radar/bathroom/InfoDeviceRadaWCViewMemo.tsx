import { useEffect, useState } from 'react';
import { TURN_OFF, TURN_ON } from '../../app/constants/lighting';
import { KEY_PERMISSION_CONTROL } from '../../app/constants/roles';
import { KEY_NAME_RADA_WC_LINK_SENSOR, KEY_REMOTE_RADA_WC } from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice } from '../../components/SettingRows';
import { remotesOf } from '../../device/bleRemotes';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps } from '../../device/family';
import { getDeviceById } from '../../device/lookup';
import { mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { checkAllowByPermission, isOwenDevice, isUserAdmin } from '../../device/rights';
import { tellSetting } from '../../sensors/tell';
import { findRadar, radarsIn } from '../presence/radars';
import { DelayTimePickerModal } from './DelayTimePickerModal';
import { durationText } from './durationText';
import { RadaWcCmd } from './RadaWcCmd';

/** What the information report leaves out. */
const questions = [
  RadaWcCmd.getLinkWithRadaWC,
  RadaWcCmd.getListRemoteRada,
  RadaWcCmd.getInfoBuzzRadaWC,
  RadaWcCmd.getTimeModeRadaWC,
];

/** Settings of a bathroom controller. */
export function InfoDeviceRadaWCViewMemo({ device, refreshes }: InfoSectionProps) {
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const controller = getDeviceById(id);
    if (controller) for (const ask of questions) sendCommand(controller, ask(controller.root_type));
  }, [id, refreshes]);
  const isManaged = isOwenDevice(device) || isUserAdmin(currentUser());
  return (
    <>
      <BuzzRow device={device} />
      {isManaged ? <LinkRow device={device} /> : null}
      {isManaged ? (
        <InfoRow
          icon="remote"
          title="radaWC.switchScene"
          sub={device.listRemoteBle ? String(remotesOf(device).length) : undefined}
          onPress={() => openOnline(device, KEY_REMOTE_RADA_WC)}
        />
      ) : null}
      {modes.map((title, mode) => (
        <ModeTimeRow key={title} device={device} title={title} mode={mode} />
      ))}
      <HistoryRow device={device} />
    </>
  );
}

function openOnline(device: DeviceRecord, route: string) {
  if (checkOnline(device)) RootNavigator.navigate(route, { device });
  else flashMessageShowWarning(translate('deviceOffLine'));
}

interface RowProps {
  device: DeviceRecord;
}

function BuzzRow({ device }: RowProps) {
  const [isSaving, setSaving] = useState(false);
  const choose = async (buzz: number) => {
    setSaving(true);
    await tellSetting(device, RadaWcCmd.controlBuzz(device.root_type, buzz));
    setSaving(false);
  };
  return (
    <SettingChoice
      icon="volume-high"
      text={translate('radaWC.buzzer')}
      sub={translate(equalVal(device.buzz, TURN_ON) ? 'on' : 'off')}
      choices={[
        { value: TURN_ON, text: translate('on') },
        { value: TURN_OFF, text: translate('off') },
      ]}
      mayChange={() => mayTellSetting(device)}
      isSaving={isSaving}
      onChoose={choose}
    />
  );
}

function LinkRow({ device }: RowProps) {
  const { linkedSensorMac: mac } = device;
  const name = useAppSelector(({ room }) => findRadar(radarsIn(room.room), mac)?.name ?? mac);
  return (
    <InfoRow
      icon="motion-sensor"
      title="radaWC.actionFollowSensor"
      sub={mac ? translate('WCRoom.linked', { name }) : translate('WCRoom.notLink')}
      onPress={() => openOnline(device, KEY_NAME_RADA_WC_LINK_SENSOR)}
    />
  );
}

/** in the order in which the controller keeps their times */
const modes: readonly TextKey[] = [
  'radaWC.autoShutOffVentilation',
  'radaWC.autoShutOffDehumidifying',
];

const timeText = (time: number) =>
  time
    ? translate('radaWC.autoShutOffTime', { time: durationText(time) })
    : translate('radaWC.notSet');

/** After how long a mode ends by itself. */
function ModeTimeRow({ device, title, mode }: RowProps & { title: TextKey; mode: number }) {
  const [isOpen, setOpen] = useState(false);
  const { root_type: kind, timeModeRadaWC: times } = device;
  const time = Number(times?.[mode]) || 0;
  const open = () => {
    if (!checkAllowByPermission(device, KEY_PERMISSION_CONTROL, true) || !mayTellSetting(device))
      return;
    // Both times are told together: the other one has to be known.
    if (times) setOpen(true);
    else tellSetting(device, RadaWcCmd.getTimeModeRadaWC(kind)).then(setOpen);
  };
  const save = (seconds: number) => {
    const known = getDeviceById(device.id)?.timeModeRadaWC ?? [];
    const next = modes.map((_, one) => (one === mode ? seconds : (known[one] ?? 0)));
    tellSetting(device, RadaWcCmd.setTimeModeRadaWC(kind, next));
  };
  return (
    <>
      <InfoRow
        icon="timer-off-outline"
        title={title}
        sub={times && timeText(time)}
        onPress={open}
      />
      <DelayTimePickerModal
        isVisible={isOpen}
        onHind={() => setOpen(false)}
        title={translate(title)}
        value={time}
        onSave={save}
      />
    </>
  );
}
