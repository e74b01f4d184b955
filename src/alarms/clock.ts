import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { type TextKey, translate } from '../app/texts/translate';
import { lookFor } from '../app/waiting';
import type { Frame } from '../device/family';
import { getDeviceListByRootID } from '../device/lookup';
import { orderDevice } from '../device/settings';
import { timersOf } from '../device/timers';
import { alarmOf, isQuickTimer, type KeptTimer } from './kept';
import type { LoopTimer } from './loops/records';
import type { AlarmRecord } from './records';
import { addAlarmOffline, addTimerOffline } from './slices';

// Timers that a device runs by its own clock. What several devices tell of theirs stands in one list: their ids
// begin anew in each device.

const refusals: Record<string, TextKey> = {
  '-1': 'settingFail',
  '-2': 'alarmOfflineMax',
  '-3': 'settingFail',
};

/** Waits until the device has done it, and gives its answer; rejects with a text for the person. */
export const tellClock = (device: DeviceRecord, command: string): Promise<Frame> =>
  orderDevice({
    ...{ device, command },
    // A new timer is answered with the id that it was given.
    isAnswer: () => true,
    refusal({ result }) {
      const reason = refusals[String(result)];
      return reason && translate(reason);
    },
  });

/** ms in which the next part of a long list comes, at the latest after twice as long */
const PART = 300;

/** Looks for something that the clock of a device keeps. The device tells it into the store. */
async function askClock<T>(device: DeviceRecord, question: string, find: () => T | undefined) {
  await orderDevice({ device, command: question });
  return lookFor(() => find() ?? null, PART);
}

/** What a device has under the number of a timer now. */
export async function alarmInClock(device: DeviceRecord, { id, alarm_type }: AlarmRecord) {
  if (isQuickTimer({ id, alarm_type })) {
    const quick = await quickTimerInClock(device);
    return quick && equalVal(quick.id, id) ? quick : null;
  }
  return findInClock(device, (one) => equalVal(one.id, id));
}

export const findInClock = (device: DeviceRecord, isIt: (alarm: AlarmRecord) => boolean) =>
  askClock(device, timersOf(device)?.clock?.list(device) ?? '', () =>
    alarmsNow().find((one) => equalVal(one.device_id ?? '', device.id) && isIt(one)),
  );

/** The quick timer that a channel has now. */
export async function quickTimerInClock(device: DeviceRecord): Promise<AlarmRecord | undefined> {
  await orderDevice({ device, command: timersOf(device)?.clock?.quick?.ask(device) ?? '' });
  return appStore.getState().alarm.listQuickAlarm[device.id];
}

export const findLoopInClock = (device: DeviceRecord, isIt: (loop: LoopTimer) => boolean) =>
  askClock(device, timersOf(device)?.clock?.loops?.list(device) ?? '', () =>
    loopsNow().find((one) => equalVal(one.device_id ?? '', device.id) && isIt(one)),
  );

interface Kept {
  id?: Numeric;
  device_id?: string | number;
}

const channelsOf = ({ root_id }: DeviceRecord) => getDeviceListByRootID(root_id);

/** The entries of a device and those of all others. */
function apart<T extends Kept>(list: readonly T[], device: DeviceRecord): [own: T[], others: T[]] {
  const ids = channelsOf(device).map(({ id }) => id);
  const isOwn = ({ device_id }: T) => ids.some((id) => equalVal(id, device_id ?? ''));
  return [list.filter(isOwn), list.filter((entry) => !isOwn(entry))];
}

/** Later entries take the place of earlier ones with the same id. */
function merged<T extends Kept>(known: readonly T[], told: readonly T[]): T[] {
  const byId = new Map([...known, ...told].map((entry) => [Number(entry.id), entry]));
  return [...byId.values()].sort((a, b) => Number(a.id) - Number(b.id));
}

const alarmsNow = () => appStore.getState().alarm.listOfflineAlarm;
const loopsNow = () => appStore.getState().alarm.listTimerOffline;

/** A device lists timers of its clock, some at a time. */
export function heardClockAlarms(device: DeviceRecord, told: readonly KeptTimer[]) {
  const [own, others] = apart(alarmsNow(), device);
  const alarms = told.flatMap((timer) => alarmOf(channelsOf(device), timer, 'clock') ?? []);
  appStore.dispatch(addAlarmOffline([...others, ...merged(own, alarms)]));
}

/** It begins to list them anew. */
export const clearClockAlarms = (device: DeviceRecord) =>
  appStore.dispatch(addAlarmOffline(apart(alarmsNow(), device)[1]));

/** It has switched one on or off. */
export function heardClockAlarmState(device: DeviceRecord, id: Numeric, active: Numeric) {
  const [own, others] = apart(alarmsNow(), device);
  const change = (alarm: AlarmRecord) => (equalVal(alarm.id, id) ? { ...alarm, active } : alarm);
  appStore.dispatch(addAlarmOffline([...others, ...own.map(change)]));
}

export function heardClockLoops(device: DeviceRecord, told: readonly LoopTimer[]) {
  const [own, others] = apart(loopsNow(), device);
  appStore.dispatch(addTimerOffline([...others, ...merged(own, told)]));
}
export const clearClockLoops = (device: DeviceRecord) =>
  appStore.dispatch(addTimerOffline(apart(loopsNow(), device)[1]));
