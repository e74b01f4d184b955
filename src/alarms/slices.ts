import type { Id, Numeric } from '../app/records';
import { put, slice } from '../app/slice';
import type { LoopTimer } from './loops/records';
import type { AlarmRecord } from './records';

/** Timers that gateways and devices keep themselves, as they have told of them. */
const alarmInitial = {
  /** what was chosen for a timer on the screen of a remote */
  dataAlarmAC: null as unknown,
  dataButtonAlarm: null as unknown,
  /** by the id of the device, then by that of the timer */
  listAlarmLAN: {} as Record<Id, Record<Id, AlarmRecord>>,
  /** the one that is set for a few minutes from now, by the id of the device */
  listQuickAlarm: {} as Record<Id, AlarmRecord>,
  listOfflineAlarm: [] as AlarmRecord[],
  listTimerOffline: [] as LoopTimer[],
  needFetchLAN: false,
};
type AlarmState = typeof alarmInitial;

export const alarmReducer = slice<AlarmState>(alarmInitial, {
  ADD_ALARM_LAN: (state, { alarm }: { alarm: AlarmRecord }) => {
    const device = alarm.device_id ?? '';
    const known = state.listAlarmLAN[device];
    return {
      ...state,
      listAlarmLAN: { ...state.listAlarmLAN, [device]: { ...known, [alarm.id]: alarm } },
    };
  },
  CLEAR_ALARM_LAN: (state) => ({ ...state, listAlarmLAN: {} }),
  SET_DATA_ALARM_AC: put('dataAlarmAC'),
  SET_DATA_BUTTON_ALARM: put('dataButtonAlarm'),
  ADD_QUICK_ALARM: (state, { quickAlarm }: { quickAlarm: AlarmRecord | null }) =>
    quickAlarm
      ? {
          ...state,
          listQuickAlarm: { ...state.listQuickAlarm, [quickAlarm.device_id ?? '']: quickAlarm },
        }
      : state,
  CLEAR_QUICK_ALARM: (state) => ({ ...state, listQuickAlarm: {} }),
  SET_LIST_OFFLINE_ALARM: put('listOfflineAlarm'),
  CLEAR_OFFLINE_ALARM: (state) => ({ ...state, listOfflineAlarm: [] }),
  REMOVE_ALARM_OFFLINE: (state, { id }: { id: Numeric }) => ({
    ...state,
    listOfflineAlarm: state.listOfflineAlarm.filter((alarm) => alarm.id !== id),
  }),
  CHANGE_STATE_ALARM_OFFLINE: (state, { id, active }: { id: Numeric; active: Numeric }) => ({
    ...state,
    listOfflineAlarm: state.listOfflineAlarm.map((alarm) =>
      alarm.id === id ? { ...alarm, active } : alarm,
    ),
  }),
  SET_LIST_OFFLINE_TIMER: put('listTimerOffline'),
  CLEAR_LIST_OFFLINE_TIMER: (state) => ({ ...state, listTimerOffline: [] }),
  SET_NEED_FETCH_LAN: put('needFetchLAN'),
});

const creator =
  <T>(type: string) =>
  (data: T) => ({ type, data });

export const addAlarmLAN = (alarm: AlarmRecord) => ({ type: 'ADD_ALARM_LAN', alarm });
export const clearAlarmLAN = () => ({ type: 'CLEAR_ALARM_LAN' });
export const setDataAlarmAC = creator<unknown>('SET_DATA_ALARM_AC');
export const setDataButtonAlarm = creator<unknown>('SET_DATA_BUTTON_ALARM');
export const addQuickAlarm = (quickAlarm: AlarmRecord | null) => ({
  type: 'ADD_QUICK_ALARM',
  quickAlarm,
});
export const clearQuickAlarm = () => ({ type: 'CLEAR_QUICK_ALARM' });
/** Takes the place of the whole list. */
export const addAlarmOffline = creator<AlarmRecord[]>('SET_LIST_OFFLINE_ALARM');
export const clearOfflineAlarm = () => ({ type: 'CLEAR_OFFLINE_ALARM' });
export const removeAlarmOffline = (id: Numeric) => ({ type: 'REMOVE_ALARM_OFFLINE', id });
export const changeStateAlarmOffline = (id: Numeric, active: Numeric) => ({
  type: 'CHANGE_STATE_ALARM_OFFLINE',
  id,
  active,
});
/** Takes the place of the whole list. */
export const addTimerOffline = creator<LoopTimer[]>('SET_LIST_OFFLINE_TIMER');
export const clearOfflineTimer = () => ({ type: 'CLEAR_LIST_OFFLINE_TIMER' });
export const setNeedFetchLAN = creator<boolean>('SET_NEED_FETCH_LAN');

declare module '../app/store' {
  interface RootState {
    alarm: AlarmState;
  }
}
