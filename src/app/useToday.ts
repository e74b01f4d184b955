import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { convertDateToStr, toDate } from './helpers/dates';

/** ms until the next day begins on this phone */
function toMidnight(now = new Date()) {
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1).getTime() - now.getTime();
}

function follow(changed: () => void) {
  let timer: ReturnType<typeof setTimeout>;
  const look = () => {
    clearTimeout(timer);
    timer = setTimeout(look, toMidnight());
    changed();
  };
  timer = setTimeout(look, toMidnight());
  // Timers rest while the app is out of sight.
  const app = AppState.addEventListener('change', (state) => state === 'active' && look());
  return () => {
    clearTimeout(timer);
    app.remove();
  };
}

/** Today by the phone's calendar; who shows it is drawn anew when the next day has begun. */
export const useToday = () =>
  toDate(useSyncExternalStore(follow, () => convertDateToStr(new Date())));
