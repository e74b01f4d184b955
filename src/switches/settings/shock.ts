import { ROOT_TYPE_VORN_SWSHOCK } from '../../app/constants/kinds';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { hasRefused } from '../../device/ask';
import { setAttributeForListDeviceByDevice } from '../../device/changes';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { DeviceReply, SettingRow } from '../../device/family';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { controlDeviceLan } from '../../device/lan/connection';
import { isThere, mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { type DeviceAction, type DeviceSetting, onOrOff } from '../../device/settings';
import { isSwitchTurnOn } from '../../device/state';

declare module '../../app/records' {
  interface DeviceRecord {
    /** 1 while its protection against electric shock is off, as it was last told */
    disable_as?: number;
  }
}

const codes: readonly unknown[] = [
  SwitchCmd.KEY_GET_STATUS_ANTI_SHOCK,
  SwitchCmd.KEY_STATUS_ANTI_SHOCK,
  SwitchCmd.KEY_SEND_STATUS_ANTI_SHOCK_TEST,
  SwitchCmd.KEY_SEND_DISABLE_ANTI_SHOCK,
];

/** Reads what a switch says of the current that leaks, and whether it watches it. */
export function shockTold({ device, frame }: DeviceReply) {
  if (!codes.includes(frame[device.root_type]) || hasRefused(frame)) return;
  for (const field of ['leakage', 'disable_as'] as const)
    if (frame[field] !== undefined)
      appStore.dispatch(setAttributeForListDeviceByDevice(device, field, Number(frame[field])));
}

const isMesh = ({ root_type }: DeviceRecord) => root_type === ROOT_TYPE_VORN_SWSHOCK;
/** Cuts the power when it finds its way through a person. */
export const protectsPeople = (device: DeviceRecord) =>
  FunctionCustom.isTypeShock(device.root_type) || isMesh(device);

// What such a switch is told, in the words of its network.
const question = (device: DeviceRecord) =>
  isMesh(device) ? LanCmd.getStatusAntiShockLan(device) : SwitchCmd.getStatusAntiShock(device);
const test = (device: DeviceRecord) =>
  isMesh(device)
    ? LanCmd.cmdSendStatusAntiShockTest(device)
    : SwitchCmd.sendTestAntiShock(device, currentUser()?.id);

/** The information report says nothing of it. */
export const askForProtection = (device: DeviceRecord) =>
  void (isMesh(device) ? controlDeviceLan : sendCommand)(device, question(device));

function leakText({ leakage }: DeviceRecord): TextKey {
  if (leakage === undefined) return 'switch.notChecked';
  return equalVal(leakage, 1) ? 'switch.leaks' : 'switch.noLeak';
}

const leak: DeviceAction = {
  icon: 'shield-alert-outline',
  text: 'switch.shockState',
  right: isThere,
  words: (device) => translate(leakText(device)),
  order: question,
  done: 'switch.shockAsked',
};

function mayTest(device: DeviceRecord): boolean {
  if (!mayTellSetting(device)) return false;
  if (isSwitchTurnOn(device)) return true;
  flashMessageShowWarning(translate('textShowTurnDevice'));
  return false;
}

const shockTest: DeviceAction = {
  icon: 'flash-alert-outline',
  text: 'switch.shockTest',
  right: mayTest,
  words: () => translate('switch.shockTestHint'),
  order: test,
  done: 'switch.shockTested',
};

const shockProtection: DeviceSetting<boolean> = {
  icon: 'shield-outline',
  text: 'switch.shockProtection',
  ask: 'none',
  read: ({ disable_as }) => (disable_as === undefined ? undefined : !disable_as),
  choices: onOrOff,
  write(device, isOn) {
    const disable = isOn ? 0 : 1;
    return isMesh(device)
      ? LanCmd.setEnableLeakage(device, disable)
      : SwitchCmd.disableAntiShock(device, currentUser()?.id, disable);
  },
  after: (device, isOn) =>
    void appStore.dispatch(setAttributeForListDeviceByDevice(device, 'disable_as', isOn ? 0 : 1)),
};

/** Protection against electric shock, of the switches that have it. */
export const shockRows: SettingRow[] = [leak, shockTest, shockProtection];
