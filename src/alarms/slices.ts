import { slice } from '../app/slice';

const alarmInitial = {
  dataAlarmAC: null as unknown,
  dataButtonAlarm: null as unknown,
  listAlarmLAN: {} as Record<string, unknown>,
  listQuickAlarm: {} as Record<string, unknown>,
  listOfflineAlarm: [] as unknown[],
  listTimerOffline: [] as unknown[],
  needFetchLAN: false,
};
export const alarmReducer = slice(alarmInitial, {});

declare module '../app/store' {
  interface RootState {
    alarm: typeof alarmInitial;
  }
}
