import { useEffect, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import { getDataChart, type Period, type SensorChartData } from './history';

export interface SensorHistory {
  /** null while it loads, and when it could not be loaded */
  data: SensorChartData | null;
  isLoading: boolean;
  reload: () => void;
}

/** What a sensor has measured in a period. The answer holds both quantities: it is asked for once. */
export function useSensorHistory(deviceId: string, period: Period): SensorHistory {
  const [data, setData] = useState<SensorChartData | null>(null);
  const [isLoading, setLoading] = useState(true);
  const [round, setRound] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    let isCurrent = true;
    setLoading(true);
    getDataChart(deviceId, period)
      .then(
        (reply) => isCurrent && setData(reply.data),
        (error) => {
          if (!isCurrent) return;
          setData(null);
          flashMessageShowError(error);
        },
      )
      .finally(() => isCurrent && setLoading(false));
    return () => {
      // A newer period is on its way.
      isCurrent = false;
    };
  }, [deviceId, period, round]);
  return { data, isLoading, reload: () => setRound((count) => count + 1) };
}
