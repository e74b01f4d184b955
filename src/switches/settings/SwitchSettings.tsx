import { useEffect, useState } from 'react';
import { QuickTimerRow } from '../../alarms/quick/QuickTimerRow';
import { KEY_SWITCH_CONNECT_WITH_ATM } from '../../app/constants/energy';
import * as kinds from '../../app/constants/kinds';
import { KEY_PERMISSION_ALL_TYPE_ALARM } from '../../app/constants/roles';
import * as routes from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { InfoSectionProps } from '../../device/family';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { controlDeviceLan } from '../../device/lan/connection';
import { isDeviceLan } from '../../device/lan/gateway';
import { getDeviceById } from '../../device/lookup';
import { changePower, setClickModeByMeta } from '../../device/manage';
import { maySet, mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { checkAllowByPermission } from '../../device/rights';
import { isSupportClickModeNew } from '../../device/switching/clickMode';
import { timersOf } from '../../device/timers';
import { WCCmd } from '../bathroom';
import { ClockRow } from './ClockRow';
import { GatewayRows } from './GatewayRows';
import { InputRows } from './InputRows';
import { LinkRows } from './LinkRows';
import { getValueLockMode, getValueQuestionTurnOnOff, type Protection, protect } from './lock';
import { ModalPressMode } from './ModalPressMode';
import { ShockRows } from './ShockRows';
import {
  checkSupportClickModeByTime,
  getTimeClickMode,
  isClickModeSwitchByMeta,
  isSupportLockMode,
} from './support';

/** Asks for what the information report leaves out. */
function askSettings(device: DeviceRecord) {
  if (isDeviceLan(device.root_type)) {
    controlDeviceLan(device, LanCmd.cmdCheckToggleSwitch(device));
    if (isSupportLockMode(device)) controlDeviceLan(device, LanCmd.cmdGetLockChild(device));
  } else if (isSupportClickModeNew(device))
    sendCommand(device, SwitchCmd.getCmdGetClickMode(device));
  if (FunctionCustom.isTypeWCSwitch(device.root_type))
    sendCommand(device, WCCmd.getCmdInfoLinkPresenseSensor());
}

/** What can be set on a channel of a switch. */
export function SwitchSettings({ device, refreshes }: InfoSectionProps) {
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const record = getDeviceById(id);
    if (record) askSettings(record);
  }, [id, refreshes]);
  return (
    <>
      <ProtectionRow device={device} />
      <PressModeRow device={device} />
      <PowerRow device={device} />
      <QuickTimerRow device={device} refreshes={refreshes} />
      <TimerLoopRow device={device} />
      <ShockRows device={device} />
      <InputRows device={device} />
      <GatewayRows device={device} />
      <LinkRows device={device} />
      <ClockRow device={device} />
    </>
  );
}

interface RowProps {
  device: DeviceRecord;
}

const protections: (Protection & { text: TextKey })[] = [
  { isLocked: true, isAsking: false, text: 'switch.lock' },
  { isLocked: false, isAsking: true, text: 'switch.ask' },
  { isLocked: true, isAsking: true, text: 'switch.lockAndAsk' },
  { isLocked: false, isAsking: false, text: 'off' },
];

/** Protects a channel against being switched by mistake. */
function ProtectionRow({ device }: RowProps) {
  const isAsking = getValueQuestionTurnOnOff(device);
  if (!isSupportLockMode(device))
    return (
      <SettingSwitch
        icon="help-circle-outline"
        text={translate('switch.ask')}
        value={isAsking}
        mayChange={() => mayTellSetting(device)}
        onChange={(isOn) => protect(device, { isLocked: false, isAsking: isOn })}
      />
    );
  const isLocked = getValueLockMode(device);
  const now = protections.find((one) => one.isLocked === isLocked && one.isAsking === isAsking);
  return (
    <SettingChoice
      icon="account-child-outline"
      text={translate('switch.protection')}
      sub={translate(now?.text ?? 'off')}
      choices={protections.map((value) => ({ value, text: translate(value.text) }))}
      mayChange={() => mayTellSetting(device)}
      onChoose={(chosen) => protect(device, chosen)}
    />
  );
}

/** Lets a channel go back by itself after it was switched. */
function PressModeRow({ device }: RowProps) {
  const { root_type: kind } = device;
  const [isOpen, setOpen] = useState(false);
  const isRunByFloats = FunctionCustom.isTypeBuoy(kind) && equalVal(device.buoyState, 1);
  if (kind === kinds.ROOT_TYPE_DRIVER_LED || isRunByFloats) return null;
  const title = FunctionCustom.isTypeBuoy(kind) ? 'pressModeBuoy' : 'pressMode';
  if (!checkSupportClickModeByTime(device))
    return (
      <SettingSwitch
        icon="gesture-tap-hold"
        text={translate(title)}
        value={isClickModeSwitchByMeta(device)}
        mayChange={() => maySet(device)}
        onChange={(isOn) => setClickModeByMeta(String(isOn), device)}
      />
    );
  // A clock switch may be near, though it is not on the broker.
  const mayOpen = () =>
    FunctionCustom.isTypeKestiRtc(kind) ? maySet(device) : mayTellSetting(device);
  return (
    <>
      <InfoRow
        icon="timer-sand"
        title={title}
        sub={getTimeClickMode(device)}
        onPress={() => mayOpen() && setOpen(true)}
      />
      <ModalPressMode device={device} isVisible={isOpen} onHind={() => setOpen(false)} />
    </>
  );
}

/** In balance mode a meter decides when the channel is on. Says so. */
function isFree(device: DeviceRecord): boolean {
  if (!equalVal(extraOf(device).reversal_elmeter, KEY_SWITCH_CONNECT_WITH_ATM)) return true;
  flashMessageShowWarning(translate('ElMeter.warningDualMeterBalanceMode'));
  return false;
}

/** By the state that the device reports. */
const powerStates = ['keepStable', 'on', 'off'] as const;

export const getPowerName = ({ powerState }: DeviceRecord) =>
  translate(powerStates[powerState ?? 2] ?? 'off');

/** What a channel does when the power is back. */
function PowerRow({ device }: RowProps) {
  return (
    <SettingChoice
      icon="power-plug-outline"
      text={translate('switch.powerOn')}
      sub={getPowerName(device)}
      choices={powerStates.map((text, value) => ({ value, text: translate(text) }))}
      mayChange={() => mayTellSetting(device) && isFree(device)}
      onChoose={(state) => changePower(state, device)}
    />
  );
}

function TimerLoopRow({ device }: RowProps) {
  const [count, setAlarmLoopCount] = useState<number>();
  if (!timersOf(device)?.loops?.(device)) return null;
  const open = () =>
    checkAllowByPermission(device, KEY_PERMISSION_ALL_TYPE_ALARM, true) &&
    isFree(device) &&
    RootNavigator.navigate(routes.KEY_NAME_TIMER_LOOP_LIST_SCREEN, { device, setAlarmLoopCount });
  return (
    <InfoRow
      icon="repeat"
      title="switch.timerLoop"
      sub={count === undefined ? undefined : translate('timersub', { num: count })}
      onPress={open}
    />
  );
}
