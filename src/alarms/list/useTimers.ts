import { useCallback, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { getDeviceById } from '../../device/lookup';
import { timersOf } from '../../device/timers';
import { tellClock } from '../clock';
import { pairIn } from '../doors/autoLock';
import { getListAlarmLAN } from '../gateway';
import { keepersOf } from '../keepers';
import type { AlarmRecord } from '../records';
import { repeatOf } from '../repeat';
import { getListAlarmDevice, isListed } from '../requests';
import { clearAlarmLAN } from '../slices';

/** Asks the gateway or the device for the timers that it runs itself. */
async function askKeeper(device: DeviceRecord) {
  const [keeper] = keepersOf(device);
  if (keeper === 'gateway') {
    appStore.dispatch(clearAlarmLAN());
    await getListAlarmLAN(device);
  } else if (keeper === 'clock')
    await tellClock(device, timersOf(device)?.clock?.list(device) ?? '');
}

const minuteOf = (alarm: AlarmRecord) => {
  const { hour, minute } = repeatOf(alarm);
  return hour * 60 + minute;
};

/** The timers of a device, wherever they are kept, in the order of the day. */
export function useTimers({ id }: DeviceRecord) {
  const [answer, setAnswer] = useState<AlarmRecord[]>();
  const [isLoading, setLoading] = useState(true);
  const ofGateway = useAppSelector((state) => state.alarm.listAlarmLAN[id]);
  const ofClocks = useAppSelector((state) => state.alarm.listOfflineAlarm);

  const load = useCallback(async () => {
    const device = getDeviceById(id);
    if (!device) return;
    const results = await Promise.allSettled([
      getListAlarmDevice({ id }).then(({ data }) => setAnswer(data ?? [])),
      askKeeper(device),
    ]);
    for (const result of results)
      if (result.status === 'rejected') flashMessageShowError(result.reason);
    setLoading(false);
  }, [id]);

  const own = [
    ...Object.values(ofGateway ?? {}),
    ...ofClocks.filter(({ device_id }) => equalVal(device_id ?? '', id)),
  ];
  const server = answer ?? [];
  const listed = server.filter(isListed);
  return {
    /** those of its gateway or its clock */
    own,
    server: listed,
    alarms: [...own, ...listed].sort((a, b) => minuteOf(a) - minuteOf(b)),
    pair: pairIn(server),
    /** false when the server has not answered yet: there may be more */
    isComplete: !!answer,
    isLoading,
    load,
  };
}
