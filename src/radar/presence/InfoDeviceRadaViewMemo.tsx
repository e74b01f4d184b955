import { useEffect, useRef, useState } from 'react';
import { showAlert } from '../../app/alert';
import {
  KEY_NAME_MULTIPLE_CHART_DEBUG_RADA_SCREEN,
  KEY_NAME_RADA_ENVIRONMENT_SAMPLE,
} from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, Numeric } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { ModalDelayMos } from '../../components/pickers/ModalDelayMos';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { extraOf } from '../../device/extraOf';
import type { InfoSectionProps } from '../../device/family';
import { fetchListRoom } from '../../device/loading';
import { getDeviceById } from '../../device/lookup';
import { sendCommand } from '../../device/mqtt/send';
import { hiddenDevice } from '../../device/requests';
import { isSwitchTurnOn } from '../../device/state';
import { StateRow } from '../../sensors/parts/SensorRows';
import { tellSetting } from '../../sensors/tell';
import { ModalRangeRada, ranges } from './ModalRangeRada';
import { RadaCmd } from './RadaCmd';
import { maySetRadar, mayTellRadar } from './rights';

/** What a radar sees, and how it looks for people. */
export function InfoDeviceRadaViewMemo({ device, refreshes }: InfoSectionProps) {
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const radar = getDeviceById(id);
    if (!radar) return;
    // What the information report leaves out.
    sendCommand(radar, RadaCmd.cmdGetSensitivitySetting());
    sendCommand(radar, RadaCmd.cmdGetDelaySetting(radar.root_type));
  }, [id, refreshes]);
  return (
    <>
      <StateRow
        device={device}
        icon="motion-sensor"
        title="rada.presence"
        state={isSwitchTurnOn(device) ? 'rada.hasPerson' : 'rada.nobody'}
      />
      <InfoRow
        icon="home-search-outline"
        title="rada.environmentSample"
        sub={translate(extraOf(device).env ? 'rada.environmentTaken' : 'rada.environmentNotTaken')}
        onPress={() =>
          mayTellRadar(device) &&
          RootNavigator.navigate(KEY_NAME_RADA_ENVIRONMENT_SAMPLE, { device })
        }
      />
      <ChoiceOf
        device={device}
        icon="tune-variant"
        text="sensitivity_setting"
        value={device.sensitivity}
        choices={sensitivities}
        command={RadaCmd.cmdSetSensitivitySetting}
      />
      <RangeRow device={device} />
      <DelayRow device={device} />
      <ChoiceOf
        device={device}
        icon="axis-arrow"
        text="rada.place"
        value={device.radar_type}
        choices={places}
        command={(place) => RadaCmd.cmdSetTypeRada(device.root_type, place)}
      />
      <RoleRow device={device} />
      <InfoRow
        icon="chart-bell-curve"
        title="rada.levels"
        onPress={() =>
          maySetRadar(device) &&
          RootNavigator.navigate(KEY_NAME_MULTIPLE_CHART_DEBUG_RADA_SCREEN, { device })
        }
      />
      <HistoryRow device={device} />
    </>
  );
}

type Texts = readonly { value: number; text: TextKey }[];
const sensitivities: Texts = [
  { value: RadaCmd.LOW_SENSITIVITY, text: 'lessSensitive' },
  { value: RadaCmd.MEDIUM_SENSITIVITY, text: 'normal' },
  { value: RadaCmd.HIGH_SENSITIVITY, text: 'verySensitive' },
];
const places: Texts = [
  { value: RadaCmd.VAL_RADA_ALTITUDE_TYPE, text: 'rada.altitudeRada' },
  { value: RadaCmd.VAL_RADA_CEILING_TYPE, text: 'rada.ceilingRada' },
];

interface RowProps {
  device: DeviceRecord;
}

interface ChoiceOfProps extends RowProps {
  icon: string;
  text: TextKey;
  value: Numeric | undefined;
  choices: Texts;
  command: (value: number) => string;
}

/** A setting out of a few. It shows what the radar has confirmed. */
function ChoiceOf({ device, icon, text, value, choices, command }: ChoiceOfProps) {
  const [isSaving, setSaving] = useState(false);
  const known = choices.find((choice) => equalVal(choice.value, value));
  const choose = async (chosen: number) => {
    setSaving(true);
    await tellSetting(device, command(chosen));
    setSaving(false);
  };
  return (
    <SettingChoice
      icon={icon}
      text={translate(text)}
      sub={known && translate(known.text)}
      choices={choices.map((choice) => ({ ...choice, text: translate(choice.text) }))}
      mayChange={() => mayTellRadar(device)}
      isSaving={isSaving}
      onChoose={choose}
    />
  );
}

function RangeRow({ device }: RowProps) {
  const sheet = useRef<SheetHandle>(null);
  const [isSaving, setSaving] = useState(false);
  const known = ranges.find(({ range }) => equalVal(range, device.range));
  const choose = async (range: number) => {
    sheet.current?.close();
    setSaving(true);
    await tellSetting(device, RadaCmd.cmdSetRangeSetting(range));
    setSaving(false);
  };
  return (
    <>
      <InfoRow
        icon="signal-distance-variant"
        title="rada.SetScanRange"
        sub={known && translate(known.text)}
        isBusy={isSaving}
        onPress={() => mayTellRadar(device) && sheet.current?.open()}
      />
      <ModalRangeRada ref={sheet} device={device} onSelect={choose} />
    </>
  );
}

function DelayRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  const { delay } = device;
  return (
    <>
      <InfoRow
        icon="timer-outline"
        title="mosSensor.settingSensorDelay"
        sub={delay === undefined ? undefined : translate('rada.seconds', { count: delay })}
        onPress={() => mayTellRadar(device) && setOpen(true)}
      />
      <ModalDelayMos
        isVisible={isOpen}
        onHind={() => setOpen(false)}
        value={Number(delay) || undefined}
        onSubmit={(seconds) => tellSetting(device, RadaCmd.cmdSetDelay(seconds))}
      />
    </>
  );
}

const USES_RELAY = 1;
const LEAVES_RELAY = 2;

/** In its anti-theft role a radar leaves its relay alone: it is a switch of the house then. */
function RoleRow({ device }: RowProps) {
  return (
    <SettingSwitch
      icon="electric-switch"
      text={translate('rada.role')}
      sub={translate('rada.roleHint')}
      value={equalVal(device.relay, LEAVES_RELAY)}
      mayChange={() => mayTellRadar(device)}
      onChange={(hasRole) => changeRole(device, hasRole)}
    />
  );
}

async function changeRole(device: DeviceRecord, hasRole: boolean) {
  const show = (isShown: boolean) =>
    hiddenDevice(currentUser()?.token_id ?? '', device.root_id, isShown ? 0 : 1);
  try {
    await show(hasRole);
  } catch (error) {
    return flashMessageShowError(error);
  }
  const use = hasRole ? LEAVES_RELAY : USES_RELAY;
  const isDone = await tellSetting(device, RadaCmd.cmdSetSensorOut(device.root_type, use));
  // The house shows the relay as the radar uses it.
  if (!isDone) await show(!hasRole).catch(() => {});
  appStore.dispatch(fetchListRoom());
  if (isDone && hasRole)
    showAlert({
      title: translate('notify'),
      message: translate('thiefRoleText'),
      buttons: [{ text: translate('ok') }],
    });
}
