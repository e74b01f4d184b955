import { confirm } from '../app/alert';
import { KEY_PERMISSION_CONTROL } from '../app/constants/roles';
import { KEY_INFO_DEVICE } from '../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning, showErrorAgain } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { screens } from '../app/navigation/screens';
import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { lookFor } from '../app/waiting';
import { hasRefused, tryToAsk } from './ask';
import { checkOnline, DeviceStatus } from './DeviceStatus';
import { FunctionCustom } from './FunctionCustom';
import { type ControlMode, familyOf, tileOf } from './family';
import { LanCmd } from './frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from './helpers/abilities';
import { isOf } from './kinds';
import { controlDeviceLan } from './lan/connection';
import { groupDeviceLanForTurn, isDeviceSwitchLan } from './lan/gateway';
import { getDeviceById, getDeviceListByRootID } from './lookup';
import { showSilence } from './offline';
import { checkAllowByPermission, mayControl } from './rights';
import { idsOnBluetooth } from './roads';
import type { DeviceScreen } from './screens';
import type { Order } from './settings';
import { awaitWord, showCommanded, showCommandedNearby } from './silence';
import { updateDevices } from './slices/room';
import { turnDevice } from './turn';

/** `confirm_turn` of a device that is switched only after a question */
export const SHOW_ASK_TURN_ON_OFF = 1;
/** the action of the server's history that stands for a press in the app */
const ACTION_ID_REPORT = 1;

/** Notes the press in the server's history. Nothing depends on it. */
export const saveActionHistory = ({ root_type }: DeviceRecord): Promise<unknown> =>
  RequestClient.asUser(ApiUrlTable.urlUserReportAction(), {
    device_type: root_type,
    action_id: ACTION_ID_REPORT,
  }).catch(() => {});

/** Shows a device that says nothing after a command as offline. Over Bluetooth the link itself tells. */
export function watchSilence(device: DeviceRecord, onSilence?: () => void) {
  if (device.devicesBle || idsOnBluetooth().includes(device.root_id))
    return showCommandedNearby(device);
  showCommanded(device);
  awaitWord(device, () => {
    const silent = getDeviceListByRootID(device.root_id).filter(showSilence);
    if (silent.length > 0) appStore.dispatch(updateDevices(silent));
    onSilence?.();
  });
}

/** Says that a device has not answered, and lets the person ask it once more. */
const tellSilence = ({ id, name }: DeviceRecord, again: (device: DeviceRecord) => unknown) =>
  showErrorAgain(
    translate('deviceSilent', { nameDevice: name }),
    () => {
      const device = getDeviceById(id);
      if (device) again(device);
    },
    'warning',
  );

type Steering = Omit<Order, 'device' | 'command'>;

/** Answers to movements and lights name a result only when they refuse, or also when they agree. */
const refusalOfMove =
  ({ name }: DeviceRecord): NonNullable<Order['refusal']> =>
  (answer) =>
    hasRefused(answer) ? translate('deviceRefused', { nameDevice: name }) : undefined;

/**
 * Tells a device what it is to do now. What the app shows follows its answer; a refusal is told, and a device that
 * says nothing is shown as offline. False when no road reaches it.
 */
export function steer(device: DeviceRecord, command: string, steering: Steering = {}): boolean {
  const { refusal = refusalOfMove(device), ...question } = steering;
  const { isSent, answer } = tryToAsk({ ...question, device, command });
  answer.then(
    (reply) => {
      const reason = refusal(reply);
      if (reason) flashMessageShowError(reason);
    },
    // `watchSilence` tells it.
    () => {},
  );
  if (isSent)
    watchSilence(device, () => tellSilence(device, (now) => steer(now, command, steering)));
  return isSent;
}

/** Every device has its information page, also one without a screen of its own. */
const open = (route: DeviceScreen, { id }: DeviceRecord) =>
  RootNavigator.navigate(screens.has(route) ? route : KEY_INFO_DEVICE, { deviceId: id });

/** The screen that a tap opens, or none when it commands the device. */
function screenOf(device: DeviceRecord): DeviceScreen | undefined {
  const family = familyOf(device.root_type);
  const screen = family?.screen?.(device);
  return screen ?? (family?.control ? undefined : KEY_INFO_DEVICE);
}

function hasConnection() {
  const { socket, tcp } = appStore.getState();
  return !!socket.socket?.isConnected() || !!tcp.socket;
}

/** Commands the device, also one whose tile opens a screen. Gives whether it was told anything. */
export async function commandDevice(device: DeviceRecord, mode: ControlMode = false) {
  if (!mayControl(device)) return false;
  if (device.status === DeviceStatus.DEVICE_UPDATING) {
    flashMessageShowWarning(translate('deviceUpdating', { nameDevice: device.name }));
    return false;
  }
  const answer = familyOf(device.root_type)?.control?.(device, mode);
  vibrateOnCommand();
  if (answer === false) {
    // Nothing was sent: nobody has to wait for an answer.
    flashMessageShowWarning(translate(hasConnection() ? 'deviceOffLine' : 'warningNotInternet'));
    return false;
  }
  if (answer instanceof Promise && (await answer) === false) return false;
  watchSilence(device, () => tellSilence(device, (now) => commandDevice(now, mode)));
  return true;
}

/** Tells a device what a person wants on its own screen. What that shows changes when the device answers. */
export function tellDevice(device: DeviceRecord, command: string) {
  if (!mayControl(device)) return;
  if (!checkOnline(device)) return flashMessageShowWarning(translate('deviceOffLine'));
  vibrateOnCommand();
  if (!steer(device, command)) flashMessageShowError(translate('warningNotInternet'));
}

/** The default control: what a tap does once nothing has to be asked. */
export async function onPressControlDevice(device: DeviceRecord, mode: ControlMode = false) {
  const screen = mode ? undefined : screenOf(device);
  if (screen) open(screen, device);
  else await commandDevice(device, mode);
}

const isSensorWithRelays = isOf('antiTheft', 'radar');

/** Radar and alarm themselves; their relays are records of their own. */
export const isSensorItself = ({ root_type: kind, type }: DeviceRecord) =>
  isSensorWithRelays(kind) && type === kind;

/** Asks before a device is switched whose owner wants it so. */
export const askToTurn = ({ name }: DeviceRecord, isOn: boolean) =>
  confirm({
    title: translate(isOn ? 'ask.turnOn' : 'ask.turnOff', { name }),
    ok: translate(isOn ? 'alarm.turnOn' : 'alarm.turnOff'),
    cancel: translate('cancel'),
  });

/** A tap on a tile. */
export function onPressDevice(device: DeviceRecord) {
  const { opens, asksOnScreen } = tileOf(device);
  if (opens) open(opens, device);
  else if (equalVal(device.confirm_turn, SHOW_ASK_TURN_ON_OFF) && !asksOnScreen) {
    askToTurn(device, !tileOf(device).isOn?.(device)).then((isMeant) => {
      if (!isMeant) return;
      saveActionHistory(device);
      onPressControlDevice(device);
    });
  } else onPressControlDevice(device);
}

/** A long press on a tile. */
export function onLongPressDevice(device: DeviceRecord): Promise<void> | void {
  const { hold = KEY_INFO_DEVICE } = tileOf(device);
  if (hold === 'asTap') return onPressControlDevice(device);
  if (hold !== 'nothing') open(hold, device);
}

/** ms in which a house is usually there */
const LOADS = 1000;

/** A link that names a device. Any page can hold one, so it never switches anything by itself. */
export async function openDeviceLink(url: string) {
  const [, id] = /\/infoDevice\/(\d+)(?:[/?#]|$)/.exec(url) ?? [];
  if (!id) return;
  // After the first sign-in the house is still being loaded.
  const device = await lookFor(() => getDeviceById(id), LOADS);
  if (!device) return flashMessageShowWarning(translate('notice.deviceNotHere'));
  const isAllowed =
    screenOf(device) !== undefined ||
    (await confirm({
      title: translate('confirmLinkControl', { nameDevice: device.name }),
      ok: translate('ask.allow'),
      cancel: translate('ask.refuse'),
    }));
  // The record may have changed while the question was open.
  if (isAllowed) onPressControlDevice(getDeviceById(id) ?? device);
}

/** ms between the commands to devices that are switched together */
const PACE = 200;

/** Switches many devices: all of a room, on or off. What is no switch keeps its place in the pace. */
export function turnListDevice(list: readonly DeviceRecord[] | null | undefined, isOn: boolean) {
  if (!list) return;
  const together: DeviceRecord[] = [];
  list.forEach((device, at) => {
    const kind = device.root_type;
    const isLan = isDeviceSwitchLan(kind);
    const isSwitch =
      FunctionCustom.isTypeSwitch(kind) &&
      !isSensorItself(device) &&
      !FunctionCustom.isTypeATM(kind) &&
      !FunctionCustom.isTypeElectricMeter(kind);
    if (!isLan && !isSwitch) return;
    if (!checkAllowByPermission(device, KEY_PERMISSION_CONTROL)) return;
    if (isLan && isDeviceLanSupportNewCodeUpdateBluetooth(device)) together.push(device);
    else
      setTimeout(() => {
        turnDevice(device, isOn);
        watchSilence(device);
      }, at * PACE);
  });
  const userId = currentUser()?.id ?? 0;
  for (const group of Object.values(groupDeviceLanForTurn(together, isOn)))
    controlDeviceLan(
      group.device,
      LanCmd.cmdTurnOnListDevice(userId, group.deviceListWithAddrAndActions),
    );
  for (const device of together) watchSilence(device);
}
