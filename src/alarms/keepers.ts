import { KEY_ACTION_ALARM } from '../app/constants/actions';
import { convertTimeToStringRtc } from '../app/helpers/dates';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { isDeviceLanChild } from '../device/lan/gateway';
import { isStillOurs, putThere } from '../device/numbers';
import type { Chosen } from '../device/orders';
import { timersOf } from '../device/timers';
import { alarmInClock, findInClock, tellClock } from './clock';
import {
  activateAlarmLAN,
  askGatewayForTimers,
  deleteAlarmLAN,
  getListAlarmLAN,
  nameForGateway,
  saveAlarmLAN,
} from './gateway';
import { contentOf, contentOfAlarm } from './kept';
import type { AlarmRecord, Keeper } from './records';
import { daysOf, isWeekly, momentOf, type Repeat } from './repeat';
import {
  deleteAlarm,
  deleteMultiAlarm,
  getDecodeCmdValueSaveByType,
  isOnServer,
  type StoredAlarm,
  saveAlarm,
  setAlarmActive,
} from './requests';

/** Who can run the timers of a device, the best first: a server needs the internet. */
export function keepersOf(device: DeviceRecord): Keeper[] {
  if (isDeviceLanChild(device.root_type)) return ['gateway', 'server'];
  return timersOf(device)?.clock ? ['clock', 'server'] : ['server'];
}

/** Those who take a timer that is saved now. */
export const takersOf = (device: DeviceRecord): Keeper[] =>
  keepersOf(device).filter((keeper) => keeper !== 'clock' || timersOf(device)?.clock?.write);

export const keeperFaces: Record<Keeper, { icon: string; text: TextKey }> = {
  server: { icon: 'cloud-outline', text: 'alarm.keptByServer' },
  gateway: { icon: 'router-wireless', text: 'alarm.keptByGateway' },
  clock: { icon: 'chip', text: 'alarm.keptByClock' },
};

interface TimerDraft {
  /** as it was opened; none for a new timer */
  known?: AlarmRecord;
  repeat: Repeat;
  /** a choice of the device's family */
  choice: Chosen | undefined;
  isActive: boolean;
  /** The server has switched it off, since it has run. */
  isRevived?: boolean;
}

/** Whether a timer still stands under its number. Rejects when another phone has changed it, or put another one there. */
async function isKept(device: DeviceRecord, opened: AlarmRecord): Promise<boolean> {
  const now =
    opened.keeper === 'gateway'
      ? (await askGatewayForTimers(device)).find(({ id }) => equalVal(id, opened.id))
      : await alarmInClock(device, opened);
  const isOurs = now && isStillOurs(device, opened.id, contentOfAlarm(opened), contentOfAlarm(now));
  // The list that is shown is old.
  if (!isOurs && opened.keeper === 'gateway') getListAlarmLAN(device).catch(() => {});
  if (now && !isOurs) throw translate('alarm.changed');
  return !!now;
}

async function checkIsKept(device: DeviceRecord, opened: AlarmRecord) {
  if (!(await isKept(device, opened))) throw translate('alarm.gone');
}

/** Whatever was lost on the way, trying again leaves neither two nor none. */
async function moveToServer(device: DeviceRecord, known: AlarmRecord, alarm: StoredAlarm) {
  const isOld = await isKept(device, known);
  const isNew = await isOnServer(device, alarm);
  if (!isOld && !isNew) throw translate('alarm.gone');
  const said = isNew ? undefined : (await saveAlarm(device, alarm)).message;
  if (isOld) await deleteTimer(device, known);
  return said;
}

/**
 * Has a timer kept. Rejects with a text for the person; the server also says something when it has gone
 * well.
 */
export async function saveTimer(
  device: DeviceRecord,
  { known, repeat, choice, isActive, isRevived }: TimerDraft,
  keeper: Keeper,
): Promise<string | undefined> {
  const timers = timersOf(device);
  const id = known?.id;
  if (keeper === 'server') {
    const value = timers?.command(device, choice, KEY_ACTION_ALARM);
    if (!value) throw translate('actionNull');
    const alarm = {
      ...{ alarm_type: repeat.type, alarm_time: `${momentOf(repeat)}:00` },
      ...{ alarm_week: daysOf(repeat), value },
    };
    if (known?.keeper && known.keeper !== 'server') return moveToServer(device, known, alarm);
    const { message } = await saveAlarm(device, alarm, id);
    if (isRevived && id !== undefined) await setAlarmActive(id, true);
    return message;
  }
  const code = timers?.code?.(device, choice);
  if (code === undefined) throw translate('alarm.onlyOnServer');
  const week = isWeekly(repeat.type) ? repeat.week : [];
  const write = timers?.clock?.write;
  const send = () => {
    if (keeper === 'clock' && write) {
      const moment = convertTimeToStringRtc(repeat.date, repeat.hour, repeat.minute);
      return tellClock(device, write(device, { id, moment, week, code, isActive }));
    }
    const when = `${momentOf(repeat)}:00 ${JSON.stringify(week)}`;
    // It stands among the automations, where nobody sees whose timer it is.
    const name = nameForGateway(`${device.name}: ${timers?.textOf(device, choice)}`);
    return saveAlarmLAN(device, { id, name, when, action: code, isActive });
  };
  if (keeper === 'clock' && !write) throw translate('alarm.onlyOnServer');
  if (known) await checkIsKept(device, known);
  const content = contentOf(momentOf(repeat), week, code);
  const isIt = (alarm: AlarmRecord) => contentOfAlarm(alarm) === content;
  const isThere = async () =>
    keeper === 'gateway'
      ? (await askGatewayForTimers(device)).some(isIt)
      : !!(await findInClock(device, isIt));
  await putThere(device, id, content, { send, isThere });
}

/** One that is gone already is deleted: the answer to an earlier order may have been lost. */
export async function deleteTimer(device: DeviceRecord, alarm: AlarmRecord) {
  const { id, keeper = 'server' } = alarm;
  const clock = timersOf(device)?.clock;
  if (keeper === 'server') return (await deleteAlarm(id)).message;
  if (!(await isKept(device, alarm))) return;
  if (keeper === 'gateway') await deleteAlarmLAN(device, id);
  else if (clock) await tellClock(device, clock.remove(device, id));
}

/** Deletes several; those of the server in one go. */
export async function deleteTimers(device: DeviceRecord, alarms: readonly AlarmRecord[]) {
  const isOfServer = ({ keeper = 'server' }: AlarmRecord) => keeper === 'server';
  const ids = alarms.filter(isOfServer).map(({ id }) => id);
  if (ids.length > 0) await deleteMultiAlarm(ids);
  for (const alarm of alarms) if (!isOfServer(alarm)) await deleteTimer(device, alarm);
}

export async function activateTimer(device: DeviceRecord, alarm: AlarmRecord, isActive: boolean) {
  const { id, keeper = 'server' } = alarm;
  const clock = timersOf(device)?.clock;
  if (keeper === 'server') return (await setAlarmActive(id, isActive)).message;
  await checkIsKept(device, alarm);
  if (keeper === 'gateway') await activateAlarmLAN(device, id, isActive);
  else if (clock) await tellClock(device, clock.activate(device, id, isActive));
}

/** What a timer does; undefined for what this app cannot read. */
export function choiceOf(
  device: DeviceRecord,
  { keeper = 'server', value = '' }: AlarmRecord,
): Chosen | undefined {
  try {
    const text = keeper === 'server' ? getDecodeCmdValueSaveByType(device, value) : value;
    return timersOf(device)?.read(device, JSON.parse(text));
  } catch {
    return;
  }
}

/** The same in words. */
export function actionText(device: DeviceRecord, alarm: AlarmRecord): string {
  const choice = choiceOf(device, alarm);
  return (choice !== undefined && timersOf(device)?.textOf(device, choice)) || '';
}
