import { NAME_ALARM_ACTION_TIMER, NAME_ALARM_BASE, NAME_ALARM_LOOP } from '../app/constants/alarms';
import { parseArrayString } from '../app/helpers/dates';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import type { AlarmRecord, Keeper } from './records';

/** A timer, as gateways and devices that run it themselves tell of it. */
export interface KeptTimer {
  id: Numeric;
  /** what is done to which channel: see `DeviceTimers.code` */
  action: number;
  /** "YYYY-MM-DD HH:mm:ss [2,3]": the days of the week, none for a timer that runs once */
  when: string;
  active?: Numeric;
}

/** Of the channels of a device the one that an action concerns; devices with one channel have other codes. */
export const channelDoing = (channels: readonly DeviceRecord[], action: number) =>
  channels.length < 2
    ? channels[0]
    : channels.find(({ index_in_root }) => equalVal(index_in_root, Math.ceil(action / 2)));

/** Brings it into the form of the server's timers. None when the house does not have its channel. */
export function alarmOf(
  channels: readonly DeviceRecord[],
  { id, action, when, active }: KeptTimer,
  keeper: Keeper,
): AlarmRecord | undefined {
  const channel = channelDoing(channels, action);
  const [, alarm_time, alarm_week = '[]'] = /^(\S+ \S+)(?: *(\[.*\]))?$/.exec(when.trim()) ?? [];
  if (!channel || !alarm_time) return;
  return {
    ...{ id, device_id: channel.id, alarm_time, alarm_week, active, keeper },
    alarm_type: /\d/.test(alarm_week) ? NAME_ALARM_LOOP : NAME_ALARM_BASE,
    value: JSON.stringify({ action }),
  };
}

/** It runs once, some minutes after it was set. A channel has one at most. */
export const isQuickTimer = ({ alarm_type }: AlarmRecord) => alarm_type === NAME_ALARM_ACTION_TIMER;

/** What a timer does, and when: by that it is known again. Of `moment` the minute counts, however it is written. */
export const contentOf = (moment: string, week: readonly unknown[], action: unknown) =>
  [...(moment.match(/\d+/g) ?? []).slice(0, 5), ...[...week].sort(), action].map(Number).join(' ');
export const contentOfAlarm = ({ alarm_time = '', alarm_week, value = '{}' }: AlarmRecord) =>
  contentOf(alarm_time, parseArrayString(alarm_week), JSON.parse(value).action);
