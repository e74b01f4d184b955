import { activateTimer, deleteTimers, saveTimer } from '../app';
import type { Use } from './changes';
import { entryAt, gone, turning } from './entries';

type Lamp = Parameters<typeof saveTimer>[0];
type Draft = Parameters<typeof saveTimer>[1];
type Timer = Parameters<typeof activateTimer>[1] & { isPending?: boolean };

/** Added timers have an odd minute. */
export function timerName({ alarm_time = '' }: Pick<Timer, 'alarm_time'>) {
  const [hour, minute] = (alarm_time.split(' ')[1] ?? '').split(':').map(Number);
  return `${Number(minute) % 2 ? 'new ' : ''}${hour}:${minute}`;
}

/** A page with the timers of a lamp */
interface TimerPage {
  host: Parameters<typeof saveTimer>[2];
  lamp: () => Lamp;
  timers: () => readonly Timer[];
  load: () => Promise<unknown>;
  repeatAt: (hour: number, minute: number) => Draft;
  /** Makes a change as the page does it. `isEdited`: in the editor, which then returns to the page */
  change: (make: () => Promise<unknown>, isEdited?: boolean) => () => Promise<unknown>;
}

/** What users can do with timers, whoever stores them */
export function timerUses(page: TimerPage): Record<string, Use> {
  const { host, lamp, timers, load, repeatAt, change } = page;
  const usesOf = (title: string, at: number): Record<string, Use> => ({
    [`turns ${title} on or off`]: turning(
      () => entryAt(timers(), at),
      timerName,
      (timer, isActive) => change(() => activateTimer(lamp(), timer, isActive))(),
    ),
    [`deletes ${title}`]: {
      way: 'direct',
      tap() {
        const timer = entryAt(timers(), at);
        return (
          timer && {
            wish: gone(timerName(timer), timer.id),
            act: change(() => deleteTimers(lamp(), [timer])),
          }
        );
      },
    },
  });
  return {
    'adds a timer': {
      way: 'busy',
      load: async () => {},
      tap(n) {
        const [hour, minute] = [n % 24, 1 + 2 * (Math.floor(n / 24) % 30)];
        return {
          wish: { [`new ${hour}:${minute}`]: '1' },
          act: change(() => saveTimer(lamp(), repeatAt(hour, minute), host), true),
        };
      },
    },
    'changes a timer': {
      way: 'busy',
      load,
      tap(n) {
        const known = entryAt(timers(), 0);
        if (!known || timerName(known).startsWith('new ')) return undefined;
        const [hour, minute] = [n % 24, 2 * (Math.floor(n / 24) % 30)];
        const draft = { ...repeatAt(hour, minute), known };
        return {
          wish: { [`name of ${known.id}`]: `${hour}:${minute}` },
          act: change(() => saveTimer(lamp(), draft, host), true),
        };
      },
    },
    ...usesOf('the first timer', 0),
    ...usesOf('the last timer', -1),
  };
}
