import type { Id, Numeric } from '../app/records';

/** A timer, as the server lists it. What a gateway or a device keeps itself is brought into the same form. */
export interface AlarmRecord {
  id: Numeric;
  device_id?: Id;
  /** `NAME_ALARM_*` */
  alarm_type: string;
  /** "YYYY-MM-DD HH:mm:ss" */
  alarm_time?: string;
  /** days, as a list or its text: of the week (Sunday 1), or one of the month */
  alarm_week?: string | readonly unknown[] | null;
  /** the command that the device gets then */
  value?: string;
  /** Missing in what an older gateway keeps: there it is always on. */
  active?: Numeric;
  /** Who runs it: the server when left out. */
  keeper?: Keeper;
}

/** the server, the gateway of the device, or its own clock */
export type Keeper = 'server' | 'gateway' | 'clock';
