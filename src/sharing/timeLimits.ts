import { useEffect } from 'react';
import type { DeviceRecord, Id } from '../app/records';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore, useAppSelector } from '../app/store';
import { changeDevice } from '../device/changes';
import { setListTimeLimit, type TimeLimitPeriod } from './slices';

// The hours in which people may use a door or gate that is shared with them.

type Period = Pick<TimeLimitPeriod, 'time_start' | 'time_end'>;

const isListOf = (value: unknown): value is (Period & { user?: Id[] })[] => Array.isArray(value);

/** Shows the hours of a door or gate: as its record has them, or (`parse` false) as a reply does. */
export function getListTimeLimit(limitUse: unknown, parse = true) {
  let list: unknown = limitUse;
  try {
    if (parse) list = limitUse ? JSON.parse(String(limitUse)) : [];
  } catch {
    return;
  }
  const periods = isListOf(list) ? list : [];
  // The server writes an id as a number in one place and as a text in the other.
  appStore.dispatch(
    setListTimeLimit(periods.map((one) => ({ ...one, user: (one.user ?? []).map(String) }))),
  );
}

/** The hours of the device on screen, also after they have changed. */
export function useTimeLimits({ limit_use }: DeviceRecord): TimeLimitPeriod[] {
  useEffect(() => getListTimeLimit(limit_use), [limit_use]);
  return useAppSelector((state) => state.timeLimit.listTimeLimit);
}

/** How many periods limit a person. */
export const getTimeShareUser = (periods: readonly TimeLimitPeriod[], id: Id): Period[] =>
  periods.filter(({ user }) => user.includes(String(id)));

/** Asks the server, whose reply holds the device's new hours, and brings those into its record. */
async function change(url: string, device: DeviceRecord, fields: Params) {
  const { data } = await RequestClient.post<unknown>(url, {
    token_id: currentUser()?.token_id ?? '',
    device_id: device.id,
    ...fields,
  });
  if (Array.isArray(data))
    appStore.dispatch(changeDevice(device, { limit_use: JSON.stringify(data) }));
}

const timesOf = ({ time_start, time_end }: Period) => ({ time_start, time_end });
const idsOf = (ids: readonly Id[]) => JSON.stringify(ids.map(String));

/** Adds hours, or gives new ones to `edited`. */
export const savePeriod = (device: DeviceRecord, period: Period, edited?: TimeLimitPeriod) =>
  change(ApiUrlTable.urlUpdateTimeLimit(), device, {
    arr_user_id: idsOf(edited?.user ?? []),
    ...timesOf(period),
    ...(edited && { time_start_old: edited.time_start, time_end_old: edited.time_end }),
  });

/** Stored times may have seconds, which the server does not take. */
const withoutSeconds = (time: string) => time.split(':').slice(0, 2).join(':');

export const deletePeriod = (device: DeviceRecord, { time_start, time_end }: Period) =>
  change(ApiUrlTable.urlDeleteTimeLimit(), device, {
    arr_user_id: '[]',
    time_start: withoutSeconds(time_start),
    time_end: withoutSeconds(time_end),
  });

/** An empty list would delete the whole period, which would free all its people. */
export const removeUserFromPeriod = (device: DeviceRecord, period: Period, userId: Id) =>
  change(ApiUrlTable.urlDeleteTimeLimit(), device, {
    arr_user_id: idsOf([userId]),
    ...timesOf(period),
  });

export const addUsersToPeriod = (device: DeviceRecord, period: Period, userIds: readonly Id[]) =>
  change(ApiUrlTable.urlAddUserToTimeLimit(), device, {
    arr_user_id: idsOf(userIds),
    ...timesOf(period),
    time_start_old: period.time_start,
    time_end_old: period.time_end,
  });

/** Binds a person to several periods. */
export const addPeriodsOfUser = (device: DeviceRecord, userId: Id, periods: readonly Period[]) =>
  change(ApiUrlTable.urlAddArrayTimeLimit(), device, {
    user_id: userId,
    arr_time: JSON.stringify(periods.map(timesOf)),
  });

/** The same for somebody whose phone number only is known. */
export const sharePeriodsByPhone = (
  device: DeviceRecord,
  phone: string,
  periods: readonly Period[],
) =>
  change(ApiUrlTable.urlShareDeviceTimeLimit(), device, {
    phone,
    arr_time_limit: JSON.stringify(periods.map(timesOf)),
  });

/** Frees a person from all hours of a device, when it is no longer shared with him. */
export const deleteUserTimeUse = (device: DeviceRecord, userId: Id) =>
  change(ApiUrlTable.urlDeleteTimeLimit(), device, {
    arr_user_id: idsOf([userId]),
    time_start: '',
    time_end: '',
  });
