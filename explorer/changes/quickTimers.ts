import {
  deleteQuickTimer,
  getDiffTimeQuickAlarm,
  isQuickTimer,
  saveQuickTimer,
  serverTimersQuery,
} from '../app';
import type { Changes, State } from './changes';
import { listOf, loaded } from './entries';
import { ids, lamp } from './house';

const query = () => serverTimersQuery(ids.lamp);

/** minutes between the times that users choose; a sequence takes less than half of it */
const STEP = 110;
/** When the sequence began */
let start = 0;
const describe = (timers: Parameters<typeof isQuickTimer>[0][]): State => {
  const steps = timers
    .filter(isQuickTimer)
    .map((timer) => getDiffTimeQuickAlarm(timer) + (Date.now() - start) / 1000)
    .map((seconds) => Math.round(seconds / 60 / STEP));
  return steps.length > 0 ? { 'quick timer': steps.sort().join() } : {};
};

/** A timer that turns a lamp on once, after some minutes. There's one at most. */
export const quickTimers: Changes = {
  title: 'quick timer',
  async prepare() {
    start = Date.now();
  },
  queries: () => [query()],
  shown: () => describe(listOf(query())),
  stored: async () => describe(await loaded(query())),
  uses: {
    'sets the quick timer': {
      way: 'busy',
      tap(n) {
        const steps = 1 + (n % 9);
        return {
          wish: { 'quick timer': String(steps) },
          act: () => saveQuickTimer(lamp(), steps * STEP, 'on'),
        };
      },
    },
    'deletes the quick timer': {
      way: 'busy',
      tap: () =>
        listOf(query()).some(isQuickTimer)
          ? { wish: { 'quick timer': undefined }, act: () => deleteQuickTimer(lamp()) }
          : undefined,
    },
  },
  others: {},
};
