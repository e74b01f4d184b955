import { useEffect, useEffectEvent, useRef } from 'react';
import type { DeviceRecord } from '../app/records';
import { queryClient } from '../app/server/queryClient';
import { historyQuery } from './history';

/** ms; the server needs this long to record a device's report */
const HISTORY_DELAY = 1000;

/** Reloads the history of a device when its state has changed. `state`: any value that describes it. */
export function useCurrentHistory(device: DeviceRecord, state: unknown) {
  const shown = useRef(state);
  const reload = useEffectEvent(() => {
    const { queryKey } = historyQuery(device);
    void queryClient.invalidateQueries({ queryKey });
  });
  useEffect(() => {
    if (shown.current === state) return;
    const timer = setTimeout(() => {
      shown.current = state;
      reload();
    }, HISTORY_DELAY);
    return () => clearTimeout(timer);
  }, [state]);
}
