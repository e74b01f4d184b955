import { KEY_ACTION_ALARM } from '../app/constants/actions';
import { NAME_ALARM_ACTION_TIMER } from '../app/constants/alarms';
import {
  KEY_CONDITION_LAN_ALARM,
  KEY_CONDITION_LAN_ALARM_QUICK,
} from '../app/constants/gatewayScenes';
import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { encodeBase64Name } from '../app/helpers/base64';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { userNumber } from '../device/frames/DeviceCmd';
import { frameText } from '../device/frames/frame';
import { LanCmd } from '../device/frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../device/helpers/abilities';
import { addressOf, getDevicesAtAddress, getGateWayOfDeviceChild } from '../device/lan/gateway';
import type { GatewayReply } from '../device/lan/replies';
import { tellGateway } from '../device/lan/tellGateway';
import { alarmOf } from './kept';
import { addAlarmLAN, addQuickAlarm, clearAlarmLAN } from './slices';

// Timers that a gateway runs for the devices behind it. To the gateway each is an automation whose only condition
// is a time.

/** names a new one */
const NEW = 255;

/** bytes of the longest name that a gateway takes */
const LONGEST_NAME = 42;
const sizeOf = (text: string) => new TextEncoder().encode(text).length;
/** As much of a text as fits into the name of what a gateway keeps. */
export function nameForGateway(text: string): string {
  const letters = [...text];
  while (sizeOf(letters.join('')) > LONGEST_NAME) letters.pop();
  return letters.join('').trim();
}

interface GatewayTimer {
  id?: Numeric;
  name: string;
  /** "YYYY-MM-DD HH:mm:ss [2,3]" */
  when: string;
  /** `DeviceTimers.code` */
  action: number;
  isActive?: boolean;
  isQuick?: boolean;
}

function frameOf(device: DeviceRecord, timer: GatewayTimer): string {
  const { id = NEW, name, when, action, isActive = true, isQuick } = timer;
  const addr = addressOf(device);
  // A gateway would take a missing address for that of another device.
  if (addr === undefined) return '';
  const key = isQuick ? KEY_CONDITION_LAN_ALARM_QUICK : KEY_CONDITION_LAN_ALARM;
  return frameText({
    [ROOT_TYPE_GATEWAY]: LanCmd.SET_COLLECTION_AUTO_LAN,
    ...{ id, name: encodeBase64Name(name), u: userNumber(), type: LanCmd.TYPE_AND },
    action_id: KEY_ACTION_ALARM,
    cond: [{ addr: 0, key, comp: '=', val: when }],
    acts: [{ addr, act: action }],
    ...(isDeviceLanSupportNewCodeUpdateBluetooth(device) && { active: isActive ? 1 : 0 }),
  });
}

/**
 * Gateways give a number anew once its timer was deleted, or has run. By then it may stand for an automation, or for a
 * timer of another device.
 */
async function isKept(device: DeviceRecord, id: Numeric): Promise<boolean> {
  const { alarms } = await tellGateway(device, LanCmd.getListAlarm(device));
  return Array.isArray(alarms) && alarms.some((timer) => equalVal(timer?.id, id));
}

async function tellOfTimer(device: DeviceRecord, id: Numeric, command: string) {
  if (await isKept(device, id)) return tellGateway(device, command);
  // The list that is shown is old.
  getListAlarmLAN(device).catch(() => {});
  throw translate('alarm.gone');
}

/** A quick timer that is gone is made anew: people only want it to run. */
export async function saveAlarmLAN(device: DeviceRecord, timer: GatewayTimer) {
  const { id, isQuick } = timer;
  if (id !== undefined && !isQuick) return tellOfTimer(device, id, frameOf(device, timer));
  const isNew = id === undefined || !(await isKept(device, id));
  return tellGateway(device, frameOf(device, isNew ? { ...timer, id: undefined } : timer));
}
export const deleteAlarmLAN = (device: DeviceRecord, id: Numeric) =>
  tellOfTimer(device, id, LanCmd.cmdDeleteCollectionAuto(id));
export const activateAlarmLAN = (device: DeviceRecord, id: Numeric, isActive: boolean) =>
  tellOfTimer(device, id, LanCmd.cmdActiveAlarmCollection(id, isActive ? 1 : 0));

/** Asks the gateway for the timers of a device. Those that are known stay until it has answered. */
export async function getListAlarmLAN(device: DeviceRecord) {
  const frame = await tellGateway(device, LanCmd.getListAlarm(device));
  const gateway = getGateWayOfDeviceChild(device);
  if (!gateway) return;
  // What has been deleted is not in the answer.
  appStore.dispatch(clearAlarmLAN());
  readAlarms({ gateway, frame });
}

interface GatewayAutomation {
  id: Numeric;
  cond?: { key: string; val: string }[];
  acts?: { addr: number; act: number }[];
  active?: Numeric;
}

/** Takes the timers that a gateway lists. */
export function readAlarms({ gateway, frame }: Pick<GatewayReply, 'gateway' | 'frame'>) {
  if (!Array.isArray(frame.alarms)) return;
  const { dispatch, getState } = appStore;
  for (const { id, cond, acts, active } of frame.alarms as GatewayAutomation[]) {
    const [condition] = cond ?? [];
    const [step] = acts ?? [];
    if (!condition || !step) continue;
    const channels = getDevicesAtAddress(getState().room.room, step.addr, gateway);
    const timer = { id, action: step.act, when: condition.val, active };
    const alarm = alarmOf(channels, timer, 'gateway');
    if (!alarm) continue;
    dispatch(
      condition.key === KEY_CONDITION_LAN_ALARM_QUICK
        ? addQuickAlarm({ ...alarm, alarm_type: NAME_ALARM_ACTION_TIMER })
        : addAlarmLAN(alarm),
    );
  }
}
