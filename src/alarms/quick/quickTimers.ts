import { KEY_ACTION_ALARM } from '../../app/constants/actions';
import { NAME_ALARM_ACTION_TIMER } from '../../app/constants/alarms';
import { convertDateToStringYMD, toDate } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { houseNow } from '../../app/time';
import { isDeviceLan } from '../../device/lan/gateway';
import { sendCommand } from '../../device/mqtt/send';
import { timersOf } from '../../device/timers';
import { quickTimerInClock, tellClock } from '../clock';
import { askGatewayForTimers, getListAlarmLAN, nameForGateway, saveAlarmLAN } from '../gateway';
import { deleteTimer } from '../keepers';
import { alarmOf, isQuickTimer, type KeptTimer } from '../kept';
import type { AlarmRecord } from '../records';
import { getListAlarmDevice, saveAlarm } from '../requests';
import { addQuickAlarm, clearQuickAlarm } from '../slices';

// A quick timer switches a channel once, some minutes from now. A channel has one at most.

/** minutes */
export const SHORTEST = 2;
export const LONGEST = 999;

/** Whole seconds from now until it runs. */
export const getDiffTimeQuickAlarm = ({ alarm_time = '' }: AlarmRecord): number =>
  Math.trunc((toDate(alarm_time).getTime() - houseNow().getTime()) / 1000);
export const isPending = (timer: AlarmRecord | undefined): timer is AlarmRecord =>
  !!timer && getDiffTimeQuickAlarm(timer) > 0;

/** The one that the server keeps for a device. It may have run already: then the next one takes its place. */
async function getQuickTimer(device: DeviceRecord): Promise<AlarmRecord | null> {
  const { data } = await getListAlarmDevice(device);
  const timer = data?.find(({ alarm_type }) => alarm_type === NAME_ALARM_ACTION_TIMER);
  return timer ? { ...timer, device_id: device.id } : null;
}

/** A clock switch tells of the quick timer of a channel; it has none when there is no time. */
export function heardQuickTimer(channel: DeviceRecord | undefined, timer: KeptTimer) {
  const alarm = channel && alarmOf([channel], timer, 'clock');
  const quick = alarm && { ...alarm, alarm_type: NAME_ALARM_ACTION_TIMER };
  appStore.dispatch(quick ? addQuickAlarm(quick) : clearQuickAlarm());
}

/** Asks whoever keeps it; it arrives in the store. */
export async function loadQuickTimer(device: DeviceRecord) {
  const { dispatch } = appStore;
  dispatch(clearQuickAlarm());
  if (isDeviceLan(device.root_type)) return getListAlarmLAN(device).catch(() => {});
  const clock = timersOf(device)?.clock?.quick;
  if (clock) return void sendCommand(device, clock.ask(device));
  dispatch(addQuickAlarm(await getQuickTimer(device).catch(() => null)));
}

/** Switches a channel in so many minutes. Rejects with a text for the person. */
export async function saveQuickTimer(
  device: DeviceRecord,
  minutes: number,
  choice: 'on' | 'off',
  known?: AlarmRecord,
) {
  const timers = timersOf(device);
  const moment = convertDateToStringYMD(houseNow().getTime() + minutes * 60_000);
  const code = timers?.code?.(device, choice);
  const clock = timers?.clock?.quick;
  if (isDeviceLan(device.root_type) && code !== undefined) {
    // It stands among the automations, where nobody sees whose timer it is.
    const name = nameForGateway(`${device.name}: ${translate(choice)}`);
    const timer = { name, when: `${moment}:00 []`, action: code, isQuick: true };
    // The one that it has now, which another phone may have set, has to go.
    const now = (await askGatewayForTimers(device)).find(
      (one) => isQuickTimer(one) && equalVal(one.device_id ?? '', device.id),
    );
    await saveAlarmLAN(device, { ...timer, id: now?.id });
  } else if (clock && code !== undefined) {
    const id = (await quickTimerInClock(device))?.id;
    await tellClock(device, clock.write(device, { id, moment, code }));
  } else {
    const id = isPending(known) ? known.id : undefined;
    const value = timers?.command(device, choice, KEY_ACTION_ALARM);
    if (!value) throw translate('actionNull');
    // One that has run would hide the new one. The server may have forgotten it already.
    if (known && id === undefined) await deleteTimer(device, known).catch(() => {});
    const alarm = {
      alarm_type: NAME_ALARM_ACTION_TIMER,
      alarm_time: moment,
      alarm_week: [],
      value,
    };
    await saveAlarm(device, alarm, id);
  }
  await loadQuickTimer(device);
}

export async function deleteQuickTimer(device: DeviceRecord, timer: AlarmRecord) {
  await deleteTimer(device, timer);
  await loadQuickTimer(device);
}
