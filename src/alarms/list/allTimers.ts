import { queryOptions } from '@tanstack/react-query';
import type { Job } from '../../app/outbox/job';
import type { DeviceRecord, Id } from '../../app/records';
import { queryClient } from '../../app/server/queryClient';
import { appStore, type RootState } from '../../app/store';
import { getDeviceById } from '../../device/records/lookup';
import type { AlarmRecord } from '../records';
import { encoded, hasContent, isListed, serverTimersQuery } from '../requests';
import {
  cancelMoves,
  deleteTimers,
  isSameTimer,
  loadLocalTimers,
  type TimerMove,
} from '../timerHosts';

/** Loads the timers that run on the gateway or the device into the store. */
export const hostTimersQuery = (id: Id) =>
  queryOptions({
    queryKey: ['timers', id, 'host'],
    async queryFn() {
      const device = getDeviceById(id);
      if (device) await loadLocalTimers(device);
      return true;
    },
  });

/** The loaded timers that run on the gateway or the device. */
export const hostTimersIn = (
  { listAlarmLAN, listOfflineAlarm }: Pick<RootState['alarm'], 'listAlarmLAN' | 'listOfflineAlarm'>,
  id: Id,
): AlarmRecord[] => [
  ...Object.values(listAlarmLAN[id] ?? {}),
  ...listOfflineAlarm.filter(({ device_id }) => device_id === id),
];

/**
 * The timers of a device, wherever they run. Those that are being moved to the server appear once, and are pending until
 * the server has them.
 */
export function allTimersOf(
  device: DeviceRecord,
  ofHosts: Parameters<typeof hostTimersIn>[0],
  ofServer: readonly AlarmRecord[],
  jobs: readonly Job<TimerMove>[],
): AlarmRecord[] {
  const moves = jobs.filter(({ data }) => data.deviceId === device.id);
  const pending = moves.filter(({ data }) => !data.isStored);
  const isMoved = (timer: AlarmRecord) => moves.some(({ data }) => isSameTimer(data.known, timer));
  const isPending = (timer: AlarmRecord) =>
    pending.some(({ data: { alarm } }) => hasContent(device, alarm)(timer));
  return [
    ...hostTimersIn(ofHosts, device.id).filter((timer) => !isMoved(timer)),
    ...ofServer.filter((timer) => isListed(timer) && !isPending(timer)),
    ...pending.map(({ id, data }) => ({ ...encoded(device, data.alarm), id, isPending: true })),
  ];
}

/** Deletes all timers of a device, whether they run on the server, its gateway or the device itself. */
export async function deleteAllTimers(device: DeviceRecord) {
  const { id } = device;
  // Discard pending moves, which would add timers to the server again.
  await cancelMoves(({ deviceId }) => deviceId === id);
  const [ofServer] = await Promise.all([
    queryClient.fetchQuery(serverTimersQuery(id)),
    queryClient.fetchQuery(hostTimersQuery(id)),
  ]);
  const timers = [...hostTimersIn(appStore.getState().alarm, id), ...ofServer.filter(isListed)];
  await deleteTimers(device, timers);
  await queryClient.invalidateQueries({ queryKey: serverTimersQuery(id).queryKey });
}
