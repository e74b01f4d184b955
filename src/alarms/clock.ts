import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../app/records';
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

/** Lets the clock tell the timers of a channel into the store. */
export const listClockAlarms = (device: DeviceRecord) =>
  alarms.ask(device, timersOf(device)?.clock?.list(device));
export const listClockLoops = (device: DeviceRecord) =>
  loops.ask(device, timersOf(device)?.clock?.loops?.list(device));

/** What a device has under the number of a timer now. */
export async function alarmInClock(device: DeviceRecord, { id, alarm_type }: AlarmRecord) {
  if (isQuickTimer({ id, alarm_type })) {
    const quick = await quickTimerInClock(device);
    return quick && equalVal(quick.id, id) ? quick : null;
  }
  return findInClock(device, (one) => equalVal(one.id, id));
}

export async function findInClock(device: DeviceRecord, isIt: (alarm: AlarmRecord) => boolean) {
  await listClockAlarms(device);
  return lookFor(() => alarms.find(device, isIt), PART);
}

/** The quick timer that a channel has now. */
export async function quickTimerInClock(device: DeviceRecord): Promise<AlarmRecord | undefined> {
  await orderDevice({ device, command: timersOf(device)?.clock?.quick?.ask(device) ?? '' });
  return appStore.getState().alarm.listQuickAlarm[device.id];
}

export async function findLoopInClock(device: DeviceRecord, isIt: (loop: LoopTimer) => boolean) {
  await listClockLoops(device);
  return lookFor(() => loops.find(device, isIt), PART);
}

interface Kept {
  id?: Numeric;
  device_id?: Id;
}

const channelsOf = ({ root_id }: DeviceRecord) => getDeviceListByRootID(root_id);

/** One of the lists of the store. */
function clockList<T extends Kept>(read: () => readonly T[], store: (list: T[]) => void) {
  /** ids of the channels for which this phone has asked, by that of their device */
  const asked = new Map<string, Id>();
  /** devices that have begun a list of which nobody knows yet whose timers it has */
  const begun = new Set<string>();
  const isOf = (channel: Id) => (entry: T) => equalVal(entry.device_id ?? '', channel);

  /** Changes what a device has, and leaves that of all others. */
  function change(device: DeviceRecord, next: (own: T[]) => T[]) {
    const channels = channelsOf(device);
    const isOwn = (entry: T) => channels.some(({ id }) => isOf(id)(entry));
    store([...read().filter((entry) => !isOwn(entry)), ...next(read().filter(isOwn))]);
  }

  return {
    change,
    find: (device: DeviceRecord, isIt: (entry: T) => boolean) =>
      read().find((entry) => isOf(device.id)(entry) && isIt(entry)) ?? null,
    async ask(device: DeviceRecord, command = '') {
      const root = String(device.root_id);
      asked.set(root, device.id);
      try {
        await tellClock(device, command);
      } catch (error) {
        // The next list is for another phone.
        asked.delete(root);
        throw error;
      }
    },
    /**
     * The device begins the list of a channel anew and doesn't say which. When another phone has asked, the timers
     * that follow tell: those of the other channels are still there.
     */
    begin(device: DeviceRecord) {
      const root = String(device.root_id);
      const channel = asked.get(root);
      if (channel === undefined) begun.add(root);
      else change(device, (own) => own.filter((entry) => !isOf(channel)(entry)));
      asked.delete(root);
    },
    /** Some at a time. Later entries take the place of earlier ones with the same id. */
    hear(device: DeviceRecord, told: readonly T[]) {
      const isNew = begun.delete(String(device.root_id));
      change(device, (own) => {
        const known = isNew ? own.filter(({ device_id = '' }) => !told.some(isOf(device_id))) : own;
        const byId = new Map([...known, ...told].map((entry) => [Number(entry.id), entry]));
        return [...byId.values()].sort((a, b) => Number(a.id) - Number(b.id));
      });
    },
  };
}

const alarms = clockList<AlarmRecord>(
  () => appStore.getState().alarm.listOfflineAlarm,
  (list) => appStore.dispatch(addAlarmOffline(list)),
);
const loops = clockList<LoopTimer>(
  () => appStore.getState().alarm.listTimerOffline,
  (list) => appStore.dispatch(addTimerOffline(list)),
);

const read = (device: DeviceRecord, told: readonly KeptTimer[]) =>
  told.flatMap((timer) => alarmOf(channelsOf(device), timer, 'clock') ?? []);

export const beginClockAlarms = alarms.begin;
/** A device lists timers of its clock, some at a time. */
export const heardClockAlarms = (device: DeviceRecord, told: readonly KeptTimer[]) =>
  alarms.hear(device, read(device, told));
/** A device lists all timers of its clock at once. */
export const heardAllClockAlarms = (device: DeviceRecord, told: readonly KeptTimer[]) =>
  alarms.change(device, () => read(device, told));

/** It has switched one on or off. */
export const heardClockAlarmState = (device: DeviceRecord, id: Numeric, active: Numeric) =>
  alarms.change(device, (own) =>
    own.map((alarm) => (equalVal(alarm.id, id) ? { ...alarm, active } : alarm)),
  );

export const beginClockLoops = loops.begin;
export const heardClockLoops = loops.hear;
