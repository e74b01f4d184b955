import { useCallback } from 'react';
import { type Fetched, useFetched } from '../../components/fetched/useFetched';
import { getDataChart, type Period, type SensorChartData } from './history';

/** no chart: nothing was measured */
export type SensorHistory = Fetched<{ chart: SensorChartData | null }>;

/** What a sensor has measured in a period. The answer holds both quantities: it is asked for once. */
export const useSensorHistory = (deviceId: string, period: Period): SensorHistory =>
  useFetched(
    useCallback(
      async () => ({ chart: (await getDataChart(deviceId, period)).data ?? null }),
      [deviceId, period],
    ),
  );
