import {
  NAME_ALARM_ACTION_TIMER,
  NAME_ALARM_LOCK_DOOR,
  NAME_ALARM_UNLOCK_DOOR,
} from '../app/constants/alarms';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import { done, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { kindOf } from '../device/kinds';
import { isDeviceLan } from '../device/lan/gateway';
import { MqttControlNew } from '../device/mqtt/send';
import type { AlarmRecord } from './records';

/** The server passes on what it cannot read itself. */
const isSealed = ({ root_type: kind }: DeviceRecord) =>
  !!kindOf(kind)?.sim?.isSealed || isDeviceLan(kind);

/** A command in the form in which the server keeps it for a device, and back. */
export const getEncodeCmdValueSaveByType = (device: DeviceRecord, command: string): string =>
  isSealed(device) ? MqttControlNew.encryptAesB64Cmd(device, command) : command;
export const getDecodeCmdValueSaveByType = (device: DeviceRecord, stored = ''): string =>
  isSealed(device) ? MqttControlNew.decryptAesB64Cmd(device, stored) : stored;

export const getListAlarmDevice = ({ id }: Pick<DeviceRecord, 'id'>) =>
  RequestClient.asUser<AlarmRecord[] | null>(ApiUrlTable.urlListAlarmOfDevice(), { device_id: id });

// These are set elsewhere than in the list of timers.
const elsewhere = [NAME_ALARM_ACTION_TIMER, NAME_ALARM_LOCK_DOOR, NAME_ALARM_UNLOCK_DOOR];
export const isListed = ({ alarm_type }: AlarmRecord) => !elsewhere.includes(alarm_type);

export interface StoredAlarm {
  alarm_type: string;
  alarm_time: string;
  alarm_week: readonly number[];
  /** the plain command */
  value: string;
}

const sameDays = (kept: AlarmRecord['alarm_week'], days: readonly number[]) =>
  (typeof kept === 'string' ? kept : JSON.stringify(kept ?? [])) === JSON.stringify(days);

const encoded = (device: DeviceRecord, alarm: StoredAlarm) => ({
  ...alarm,
  alarm_week: JSON.stringify(alarm.alarm_week),
  value: getEncodeCmdValueSaveByType(device, alarm.value),
});

/** Whether the server has a timer that does the same at the same time. */
export async function isOnServer(device: DeviceRecord, alarm: StoredAlarm) {
  const { alarm_type: type, alarm_time: time, value } = encoded(device, alarm);
  return ((await getListAlarmDevice(device)).data ?? []).some(
    (kept) =>
      kept.alarm_type === type &&
      kept.alarm_time === time &&
      kept.value === value &&
      sameDays(kept.alarm_week, alarm.alarm_week),
  );
}

/** Adds a timer, or changes the one with this id. */
export async function saveAlarm(device: DeviceRecord, alarm: StoredAlarm, id?: Numeric) {
  const fields = encoded(device, alarm);
  if (id !== undefined)
    return RequestClient.asUser(ApiUrlTable.urlUpdateAlarm(), { alarm_id: id, ...fields });
  return done(
    await once({
      name: ['timer', device.id, fields],
      send: () =>
        RequestClient.asUser(ApiUrlTable.urlAddAlarm(), { device_id: device.id, ...fields }),
      // Two that do the same at the same time are as good as one.
      look: () => isOnServer(device, alarm),
    }),
  );
}

export const deleteAlarm = (alarm_id: Numeric) =>
  RequestClient.asUser(ApiUrlTable.urlDeleteAlarm(), { alarm_id });

export const deleteMultiAlarm = (ids: readonly Id[]) =>
  RequestClient.asUser(ApiUrlTable.urlDeleteMultiAlarm(), { alarm_id: JSON.stringify(ids) });

/** Switches a timer on or off. The reply has a message for the person. */
export const setAlarmActive = (alarm_id: Numeric, isActive: boolean) =>
  RequestClient.asUser(isActive ? ApiUrlTable.urlActiveAlarm() : ApiUrlTable.urlDeActiveAlarm(), {
    alarm_id,
  });
