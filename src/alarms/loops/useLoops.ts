import { useCallback } from 'react';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { type Fetched, useFetched } from '../../components/fetched/useFetched';
import { getDeviceById } from '../../device/lookup';
import { timersOf } from '../../device/timers';
import { listClockLoops } from '../clock';
import { getListTimer } from './loops';
import type { LoopTimer } from './records';

interface Loops extends Fetched<LoopTimer[]> {
  /** those that have been told of so far */
  loops: LoopTimer[];
  /** Whoever keeps them has told of all. */
  isKnown: boolean;
}

/** The times in which a channel is on and off in turn. */
export function useLoops({ id }: DeviceRecord): Loops {
  const ofClocks = useAppSelector((state) => state.alarm.listTimerOffline);
  /** What the server keeps; a clock tells its own into the store. */
  const ask = useCallback(async () => {
    const channel = getDeviceById(id);
    if (!channel || !timersOf(channel)?.clock?.loops) return channel ? getListTimer(channel) : [];
    await listClockLoops(channel);
    return [];
  }, [id]);
  const ofServer = useFetched(ask);
  const isKnown = ofServer.data !== null;
  const own = ofClocks.filter(({ device_id }) => equalVal(device_id ?? '', id));
  const loops = [...(ofServer.data ?? []), ...own];
  return { ...ofServer, data: isKnown || own.length > 0 ? loops : null, loops, isKnown };
}
