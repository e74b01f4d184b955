import { KEY_ACTION_ALARM } from '../app/constants/actions';
import { convertTimeToStringRtc } from '../app/helpers/dates';
import type { DeviceRecord, Numeric } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { isDeviceLanChild } from '../device/lan/gateway';
import type { Chosen } from '../device/orders';
import { timersOf } from '../device/timers';
import { tellClock } from './clock';
import { activateAlarmLAN, deleteAlarmLAN, nameForGateway, saveAlarmLAN } from './gateway';
import type { AlarmRecord, Keeper } from './records';
import { daysOf, isWeekly, momentOf, type Repeat } from './repeat';
import {
  deleteAlarm,
  deleteMultiAlarm,
  getDecodeCmdValueSaveByType,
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
  /** none for a new timer */
  id?: Numeric;
  repeat: Repeat;
  /** a choice of the device's family */
  choice: Chosen | undefined;
  isActive: boolean;
  /** The server has switched it off, since it has run. */
  isRevived?: boolean;
}

/**
 * Has a timer kept. Rejects with a text for the person; the server also says something when it has gone
 * well.
 */
export async function saveTimer(
  device: DeviceRecord,
  { id, repeat, choice, isActive, isRevived }: TimerDraft,
  keeper: Keeper,
): Promise<string | undefined> {
  const timers = timersOf(device);
  if (keeper === 'server') {
    const value = timers?.command(device, choice, KEY_ACTION_ALARM);
    if (!value) throw translate('actionNull');
    const alarm = {
      ...{ alarm_type: repeat.type, alarm_time: `${momentOf(repeat)}:00` },
      ...{ alarm_week: daysOf(repeat), value },
    };
    const { message } = await saveAlarm(device, alarm, id);
    if (isRevived && id !== undefined) await setAlarmActive(id, true);
    return message;
  }
  const code = timers?.code?.(device, choice);
  if (code === undefined) throw translate('alarm.onlyOnServer');
  const week = isWeekly(repeat.type) ? repeat.week : [];
  if (keeper === 'gateway') {
    const when = `${momentOf(repeat)}:00 ${JSON.stringify(week)}`;
    // It stands among the automations, where nobody sees whose timer it is.
    const name = nameForGateway(`${device.name}: ${timers?.textOf(device, choice)}`);
    await saveAlarmLAN(device, { id, name, when, action: code, isActive });
  } else if (timers?.clock?.write) {
    const moment = convertTimeToStringRtc(repeat.date, repeat.hour, repeat.minute);
    await tellClock(device, timers.clock.write(device, { id, moment, week, code, isActive }));
  } else throw translate('alarm.onlyOnServer');
}

export async function deleteTimer(device: DeviceRecord, { id, keeper = 'server' }: AlarmRecord) {
  const clock = timersOf(device)?.clock;
  if (keeper === 'server') return (await deleteAlarm(id)).message;
  if (keeper === 'gateway') await deleteAlarmLAN(device, id);
  else if (clock) await tellClock(device, clock.remove(device, id));
}

/** Deletes several; those of the server in one go. */
export async function deleteTimers(device: DeviceRecord, alarms: readonly AlarmRecord[]) {
  const isOnServer = ({ keeper = 'server' }: AlarmRecord) => keeper === 'server';
  const ids = alarms.filter(isOnServer).map(({ id }) => id);
  if (ids.length > 0) await deleteMultiAlarm(ids);
  for (const alarm of alarms) if (!isOnServer(alarm)) await deleteTimer(device, alarm);
}

export async function activateTimer(
  device: DeviceRecord,
  { id, keeper = 'server' }: AlarmRecord,
  isActive: boolean,
) {
  const clock = timersOf(device)?.clock;
  if (keeper === 'server') return (await setAlarmActive(id, isActive)).message;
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
