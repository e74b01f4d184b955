import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import { SHOW_ASK_TURN_ON_OFF } from '../../device/control';
import { LanCmd } from '../../device/frames/LanCmd';
import { MQTTCommand } from '../../device/frames/MQTTCommand';
import { isDeviceSwitchLan } from '../../device/lan/gateway';
import { mayTellSetting } from '../../device/maySet';
import { toggleChangeConfirmTurnOnOff } from '../../device/requests';
import { type KeptSetting, orderDevice } from '../../device/settings';
import { isSupportLockMode } from './pressMode';

export const getValueLockMode = ({ lockMode }: DeviceRecord) => equalVal(lockMode, 1);
const isAsking = ({ confirm_turn }: DeviceRecord) => equalVal(confirm_turn, SHOW_ASK_TURN_ON_OFF);

/** The command that locks the buttons of a channel or frees them. */
export function lockCommand(device: DeviceRecord, isOn: boolean): string {
  const { root_type: kind, index_in_root } = device;
  const lock = isOn ? 1 : 0;
  return isDeviceSwitchLan(kind)
    ? LanCmd.cmdSetLockChild(device, lock)
    : MQTTCommand.cmd_lock_child(kind, Number(index_in_root) - 1, lock, currentUser()?.id);
}

/** Lets the app ask before a tap switches the channel. */
async function changeAskTurnOnOff(device: DeviceRecord, isOn: boolean) {
  await toggleChangeConfirmTurnOnOff(device.id, isOn ? SHOW_ASK_TURN_ON_OFF : 0);
  appStore.dispatch(changeDevice(device, { confirm_turn: isOn ? '1' : '0' }));
}

interface Protection {
  /** at the wall */
  locks: boolean;
  /** in the app */
  asks: boolean;
}
const protections: (Protection & { text: TextKey })[] = [
  { locks: true, asks: false, text: 'switch.lock' },
  { locks: false, asks: true, text: 'switch.ask' },
  { locks: true, asks: true, text: 'switch.lockAndAsk' },
  { locks: false, asks: false, text: 'off' },
];
const indexOf = (locks: boolean, asks: boolean) =>
  protections.findIndex((one) => one.locks === locks && one.asks === asks);

/** Protects a channel against being switched by mistake: at the wall, in the app. */
export const protection: KeptSetting<number> = {
  icon: 'account-child-outline',
  text: 'switch.protection',
  isPresent: isSupportLockMode,
  right: mayTellSetting,
  ask: (device) => (isDeviceSwitchLan(device.root_type) ? LanCmd.cmdGetLockChild(device) : ''),
  read: (device) =>
    device.lockMode === undefined ? undefined : indexOf(getValueLockMode(device), isAsking(device)),
  choices: () => protections.map(({ text }, value) => ({ value, text: translate(text) })),
  // Protection is added before any is taken away.
  async save(device, chosen) {
    const { locks, asks } = protections[chosen] as Protection;
    if (asks && !isAsking(device)) await changeAskTurnOnOff(device, true);
    if (device.lockMode === undefined || locks !== getValueLockMode(device))
      await orderDevice({ device, command: lockCommand(device, locks) });
    if (!asks && isAsking(device)) await changeAskTurnOnOff(device, false);
  },
};

/** All that protects a channel whose buttons cannot be locked. */
export const askingFirst: KeptSetting<boolean> = {
  icon: 'help-circle-outline',
  text: 'switch.ask',
  isPresent: (device) => !isSupportLockMode(device),
  read: isAsking,
  save: changeAskTurnOnOff,
};
