import { useMemo, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { convertDateToStr, toDate } from './dates';
import { houseNow } from './time';

function dayHook(now: () => Date) {
  const msUntilMidnight = () => {
    const time = now();
    const midnight = new Date(time.getFullYear(), time.getMonth(), time.getDate() + 1);
    return midnight.getTime() - time.getTime();
  };
  const subscribe = (onChange: () => void) => {
    let timer: ReturnType<typeof setTimeout>;
    const update = () => {
      clearTimeout(timer);
      timer = setTimeout(update, msUntilMidnight());
      onChange();
    };
    timer = setTimeout(update, msUntilMidnight());
    // Timers pause while the app is in the background.
    const app = AppState.addEventListener('change', (state) => state === 'active' && update());
    return () => {
      clearTimeout(timer);
      app.remove();
    };
  };
  return () => {
    const day = useSyncExternalStore(subscribe, () => convertDateToStr(now()));
    return useMemo(() => toDate(day), [day]);
  };
}

/** Today's date on this phone. Components that use it re-render at midnight. */
export const useToday = dayHook(() => new Date());

/** Like `useToday`, for the house: the day from which events count as "Today" or "Yesterday". */
export const useHouseDay = dayHook(houseNow);
