import { useEffect, useEffectEvent, useRef } from 'react';
import type { DeviceRecord } from '../app/records';
import { queryClient } from '../app/server/queryClient';
import { historyQuery } from './history';

/**
 * ms; the server needs a second to record a device's report. A moving door reports its position at least once a second, so
 * the history is only reloaded when it has stopped.
 */
const HISTORY_DELAY = 2000;

/** Reloads the history of a device when its state has changed. `state`: any value that describes it. */
export function useCurrentHistory(device: DeviceRecord, state: unknown) {
  const isFirst = useRef(true);
  const reload = useEffectEvent(() => {
    const { queryKey } = historyQuery(device);
    void queryClient.invalidateQueries({ queryKey });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new state is the reason to reload
  useEffect(() => {
    if (isFirst.current) {
      isFirst.current = false;
      return;
    }
    const timer = setTimeout(() => reload(), HISTORY_DELAY);
    return () => clearTimeout(timer);
  }, [state]);
}
