import { ROOT_TYPE_VORN_SWSHOCK } from '../../app/constants/kinds';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { SettingRow } from '../../device/family';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { getChannels } from '../../device/lookup';
import { isThere, mayTellSetting } from '../../device/maySet';
import { type DeviceAction, type DeviceSetting, onOrOff } from '../../device/settings';
import { isSwitchTurnOn } from '../../device/state';

const isMesh = ({ root_type }: DeviceRecord) => root_type === ROOT_TYPE_VORN_SWSHOCK;
const isPresent = (device: DeviceRecord) =>
  FunctionCustom.isTypeShock(device.root_type) || isMesh(device);

// What such a switch is told, in the words of its network.
const question = (device: DeviceRecord) =>
  isMesh(device) ? LanCmd.getStatusAntiShockLan(device) : SwitchCmd.getStatusAntiShock(device);
const test = (device: DeviceRecord) =>
  isMesh(device)
    ? LanCmd.cmdSendStatusAntiShockTest(device)
    : SwitchCmd.sendTestAntiShock(device, currentUser()?.id);

function leakText({ leakage }: DeviceRecord): TextKey {
  if (leakage === undefined) return 'switch.notChecked';
  return equalVal(leakage, 1) ? 'switch.leaks' : 'switch.noLeak';
}

const leak: DeviceAction = {
  icon: 'shield-alert-outline',
  text: 'switch.shockState',
  isPresent,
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
  isPresent,
  right: mayTest,
  words: () => translate('switch.shockTestHint'),
  order: test,
  done: 'switch.shockTested',
};

const shockProtection: DeviceSetting<boolean> = {
  icon: 'shield-outline',
  text: 'switch.shockProtection',
  isPresent,
  ask: 'none',
  read: ({ disable_as }) => (disable_as === undefined ? undefined : !disable_as),
  choices: onOrOff,
  write(device, isOn) {
    const disable = isOn ? 0 : 1;
    return isMesh(device)
      ? LanCmd.setEnableLeakage(device, disable)
      : SwitchCmd.disableAntiShock(device, currentUser()?.id, disable);
  },
  after(device, isOn) {
    const disable_as = isOn ? 0 : 1;
    for (const channel of getChannels(device))
      appStore.dispatch(changeDevice(channel, { disable_as }));
  },
};

/** Protection against electric shock, of the switches that have it. */
export const shockRows: SettingRow[] = [leak, shockTest, shockProtection];
