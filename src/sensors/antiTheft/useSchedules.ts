import { useQuery } from '@tanstack/react-query';
import type { AlarmRecord } from '../../alarms/records';
import { getListAlarmDevice } from '../../alarms/requests';
import type { DeviceRecord } from '../../app/records';
import type { ThiefSchedule } from './schedules';

/** The schedule of an older alarm, with start and end, or a single timer of a newer alarm. */
export type ThiefEntry = ThiefSchedule | AlarmRecord;

export const useSchedules = (id: DeviceRecord['id']) =>
  useQuery({
    queryKey: ['thiefSchedules', id],
    queryFn: async (): Promise<ThiefEntry[]> => (await getListAlarmDevice({ id })).data ?? [],
  });
