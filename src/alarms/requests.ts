import type { DeviceRecord, Numeric } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';

/** A timer that the server keeps for a device. */
export interface AlarmRecord {
  id: Numeric;
  alarm_type: string;
  /** "YYYY-MM-DD HH:mm:ss" */
  alarm_time?: string;
  /** the command that the device gets then */
  value?: string;
  [field: string]: unknown;
}

// `alarm_type` of what is set elsewhere than in the list of timers
export const NAME_ALARM_ACTION_TIMER = 'action_timer';
export const NAME_ALARM_LOCK_DOOR = 'lock_door';
export const NAME_ALARM_UNLOCK_DOOR = 'unlock_door';
const elsewhere = [NAME_ALARM_ACTION_TIMER, NAME_ALARM_LOCK_DOOR, NAME_ALARM_UNLOCK_DOOR];

export const getListAlarmDevice = ({ id }: Pick<DeviceRecord, 'id'>) =>
  RequestClient.post<AlarmRecord[] | null>(ApiUrlTable.urlListAlarmOfDevice(), {
    token_id: currentUser()?.token_id ?? '',
    device_id: id,
  });

export const countedTimers = (alarms: readonly AlarmRecord[] | null) =>
  (alarms ?? []).filter(({ alarm_type }) => !elsewhere.includes(alarm_type)).length;

/** How many timers a device has on the server. */
export const countTimers = async (id: string): Promise<number> =>
  countedTimers((await getListAlarmDevice({ id })).data);

/** Switches a timer on or off. The reply has a message for the person. */
export const setAlarmActive = (alarm_id: Numeric, isActive: boolean) =>
  RequestClient.post(isActive ? ApiUrlTable.urlActiveAlarm() : ApiUrlTable.urlDeActiveAlarm(), {
    token_id: currentUser()?.token_id ?? '',
    alarm_id,
  });
