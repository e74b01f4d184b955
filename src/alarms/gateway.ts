import { KEY_ACTION_ALARM } from '../app/constants/actions';
import { NAME_ALARM_ACTION_TIMER } from '../app/constants/alarms';
import {
  KEY_CONDITION_LAN_ALARM,
  KEY_CONDITION_LAN_ALARM_QUICK,
} from '../app/constants/gatewayScenes';
import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { encodeBase64Name } from '../app/helpers/base64';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { userNumber } from '../device/frames/DeviceCmd';
import { frameText } from '../device/frames/frame';
import { LanCmd } from '../device/frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../device/helpers/abilities';
import { addressOf, getDevicesAtAddress, getGateWayOfDeviceChild } from '../device/lan/gateway';
import type { GatewayReply } from '../device/lan/replies';
import { tellGateway } from '../device/lan/tellGateway';
import { alarmOf, isQuickTimer } from './kept';
import type { AlarmRecord } from './records';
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

export const saveAlarmLAN = (device: DeviceRecord, timer: GatewayTimer) =>
  tellGateway(device, frameOf(device, timer));
export const deleteAlarmLAN = (device: DeviceRecord, id: Numeric) =>
  tellGateway(device, LanCmd.cmdDeleteCollectionAuto(id));
export const activateAlarmLAN = (device: DeviceRecord, id: Numeric, isActive: boolean) =>
  tellGateway(device, LanCmd.cmdActiveAlarmCollection(id, isActive ? 1 : 0));

/** Asks the gateway for the timers of a device, also for the quick ones. */
export async function askGatewayForTimers(device: DeviceRecord): Promise<AlarmRecord[]> {
  const frame = await tellGateway(device, LanCmd.getListAlarm(device));
  const gateway = getGateWayOfDeviceChild(device);
  return gateway ? alarmsIn({ gateway, frame }) : [];
}

/** The same for the store. Those that are known stay until it has answered. */
export async function getListAlarmLAN(device: DeviceRecord) {
  const alarms = await askGatewayForTimers(device);
  // What has been deleted is not in the answer.
  appStore.dispatch(clearAlarmLAN());
  keepAll(alarms);
}

interface GatewayAutomation {
  id: Numeric;
  cond?: { key: string; val: string }[];
  acts?: { addr: number; act: number }[];
  active?: Numeric;
}

type ToldTimers = Pick<GatewayReply, 'gateway' | 'frame'>;

function alarmsIn({ gateway, frame }: ToldTimers): AlarmRecord[] {
  if (!Array.isArray(frame.alarms)) return [];
  const rooms = appStore.getState().room.room;
  return (frame.alarms as GatewayAutomation[]).flatMap(({ id, cond, acts, active }) => {
    const [condition] = cond ?? [];
    const [step] = acts ?? [];
    if (!condition || !step) return [];
    const channels = getDevicesAtAddress(rooms, step.addr, gateway);
    const timer = { id, action: step.act, when: condition.val, active };
    const alarm = alarmOf(channels, timer, 'gateway');
    if (!alarm) return [];
    const isQuick = condition.key === KEY_CONDITION_LAN_ALARM_QUICK;
    return isQuick ? { ...alarm, alarm_type: NAME_ALARM_ACTION_TIMER } : alarm;
  });
}

function keepAll(alarms: readonly AlarmRecord[]) {
  for (const alarm of alarms)
    appStore.dispatch(isQuickTimer(alarm) ? addQuickAlarm(alarm) : addAlarmLAN(alarm));
}

/** Takes the timers that a gateway lists. */
export const readAlarms = (told: ToldTimers) => keepAll(alarmsIn(told));
