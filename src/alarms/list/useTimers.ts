import { useCallback } from 'react';
import { NAME_ALARM_SUNRISE, NAME_ALARM_SUNSET } from '../../app/constants/alarms';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { type Fetched, useFetched } from '../../components/fetched/useFetched';
import { getDeviceById } from '../../device/lookup';
import { listClockAlarms } from '../clock';
import { pairIn } from '../doors/autoLock';
import { getListAlarmLAN } from '../gateway';
import { keepersOf } from '../keepers';
import type { AlarmRecord } from '../records';
import { repeatOf } from '../repeat';
import { getListAlarmDevice, isListed } from '../requests';

/** Asks the gateway or the device for the timers that it runs itself. */
async function askKeeper(device: DeviceRecord) {
  const [keeper] = keepersOf(device);
  if (keeper === 'gateway') await getListAlarmLAN(device);
  else if (keeper === 'clock') await listClockAlarms(device);
}

/** hours at which the sun rises and sets on most days, to put its timers between the others */
const sun: Record<string, number> = { [NAME_ALARM_SUNRISE]: 6, [NAME_ALARM_SUNSET]: 18 };
const minuteOf = (alarm: AlarmRecord) => {
  const { hour, minute } = repeatOf(alarm);
  const sunHour = sun[alarm.alarm_type];
  return sunHour === undefined ? hour * 60 + minute : sunHour * 60;
};

interface Timers extends Fetched<AlarmRecord[]> {
  /** with which a door locks itself */
  pair: ReturnType<typeof pairIn>;
  /** All who may keep some have told theirs. */
  isComplete: boolean;
}

/** The timers of a device, wherever they are kept, in the order of the day. */
export function useTimers({ id }: DeviceRecord): Timers {
  const askServer = useCallback(async () => (await getListAlarmDevice({ id })).data ?? [], [id]);
  const askKeeperOf = useCallback(async () => {
    const device = getDeviceById(id);
    if (device) await askKeeper(device);
    return true;
  }, [id]);
  const server = useFetched(askServer);
  const keeper = useFetched(askKeeperOf);
  const ofGateway = useAppSelector((state) => state.alarm.listAlarmLAN[id]);
  const ofClocks = useAppSelector((state) => state.alarm.listOfflineAlarm);

  const all = [
    ...Object.values(ofGateway ?? {}),
    ...ofClocks.filter(({ device_id }) => equalVal(device_id ?? '', id)),
    ...(server.data ?? []).filter(isListed),
  ].sort((a, b) => minuteOf(a) - minuteOf(b));
  const isComplete = server.data !== null && keeper.data !== null;
  return {
    // That there is none is known only when all have said so.
    data: isComplete || all.length > 0 ? all : null,
    isLoading: server.isLoading || keeper.isLoading,
    failure: keeper.failure ?? server.failure,
    reload: async () => void (await Promise.all([server.reload(), keeper.reload()])),
    pair: pairIn(server.data ?? []),
    isComplete,
  };
}
