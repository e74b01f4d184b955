import type { DeviceRecord, Numeric } from '../app/records';
import { familyOf } from './family';
import type { DeviceOrders } from './orders';

/** What timers can do with the devices of a family. */
// biome-ignore lint/suspicious/noExplicitAny: each family types its own choices
export interface DeviceTimers<Choice = any> extends DeviceOrders<Choice> {
  /** by the word with which the server proposes a timer, where it is not the choice itself */
  proposed?: Record<string, Choice>;
  /** Left out by devices that run no timers themselves. */
  clock?: DeviceClock;
  /** Asks before it saves a timer that will not run today, since its time has passed. */
  asksWhenPassed?: boolean;
  /** Whether it can be on and off in turn; "confirmed" when it says that it has ended that. */
  loops?: (device: DeviceRecord) => 'confirmed' | 'unconfirmed' | undefined;
}

/** What timers can do with a device; none when it takes no timers. */
export function timersOf(device: DeviceRecord): DeviceTimers | undefined {
  const timers = familyOf(device.root_type)?.timers;
  return typeof timers === 'function' ? timers(device) : timers;
}

/** A timer, as it is told to the clock of a device. */
interface ClockTimer {
  /** none for a new one */
  id?: Numeric;
  /** "YYYY-MM-DD HH:mm" */
  moment: string;
  /** codes of weekdays; none for a timer that runs once */
  week: readonly number[];
  code: number;
  isActive: boolean;
}

/** The words with which a device is told of the timers that it runs by its own clock, without any network. */
export interface DeviceClock {
  /** It runs all timers itself or leaves all of them to the server. */
  isAlone?: boolean;
  list: (device: DeviceRecord) => string;
  /** Left out where it is not known how the device counts: only timers that it has already are left to it. */
  write?: (device: DeviceRecord, timer: ClockTimer) => string;
  remove: (device: DeviceRecord, id: Numeric) => string;
  activate: (device: DeviceRecord, id: Numeric, isActive: boolean) => string;
  /** switches a channel once, some minutes from now */
  quick?: {
    ask: (device: DeviceRecord) => string;
    write: (device: DeviceRecord, timer: Omit<ClockTimer, 'week' | 'isActive'>) => string;
  };
  /** switches a channel on and off in turn */
  loops?: {
    list: (device: DeviceRecord) => string;
    write: (device: DeviceRecord, loop: ClockLoop) => string;
    remove: (device: DeviceRecord, id: Numeric) => string;
  };
}

interface ClockLoop {
  id?: Numeric;
  isForever: boolean;
  /** code that switches the channel on */
  action: number;
  /** seconds: on, and on and off together */
  onTime: number;
  cycle: number;
  /** "YYYY-MM-DD HH:mm YYYY-MM-DD HH:mm [2,3]": from when until when, and on which days */
  window: string;
}
