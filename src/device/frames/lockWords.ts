/**
 * What the maker's lock and its hub say, by code. The simulated ones are written after the same table. In an
 * answer `u` names the user who was answered.
 */

type Flag = 0 | 1;

/** The times in which somebody may open a lock. Both are "DD/MM/YYYY HH:mm"; a leading zero may be missing. */
export interface LockTimes {
  startTime: string;
  endTime: string;
  /** seven flags, Monday first */
  dow: number[];
}

interface State {
  /** 1 while it is unlocked */
  state: Flag;
  /** percent */
  bat: number;
}

/** One of those who may open the lock, as the lock itself keeps him. */
export interface LockEntry extends LockTimes {
  id: number;
  /** lifetime */
  type: number;
  /** base64; empty for a one-time code that nobody has been given */
  name: string;
  /** digits */
  pass?: string;
  /** what a card tells of itself */
  card?: string;
}

export interface LockWords {
  /** It was opened or locked, by whatever hand. With `result` 0 it has not done what it was told. */
  1: State & { u?: number; unlock?: Flag; result?: Flag; id?: number; method?: number };
  /** `result`: 1 it has learned it and keeps it under this `id`, 2 it knows it already, 0 it has failed */
  2: { u: number; method: number; result: 0 | 1 | 2; id?: number; card?: string };
  3: { u: number; id: number; result: Flag };
  /** A list may come in parts; `left` counts the entries that follow. */
  4: { u: number; method: number; list: LockEntry[]; left: number };
  /** 0 to 15 */
  21: { u: number; volume: number };
  /** seconds until it locks by itself */
  22: { u: number; time: number };
  23: LockWords[22];
  24: { u: number } & LockTimes;
  25: LockWords[24];
  /** it has started */
  100: { state: Flag; espver: string };
  200: State & { u: number; volume: number; time: number };
  202: { espver: string };
  203: { ssid: string };
  208: { u: number; result: Flag };
}

/** How the hub sees a lock. */
export interface LockReport {
  /** root id */
  id: string;
  state?: Flag;
  battery?: number;
  /** 0 when the hub has lost it */
  online: Flag;
}

export interface HubWords {
  /** It has taken a lock into its care, or let it go. */
  1: { u: number; id: string; result: Flag };
  2: HubWords[1];
  3: LockReport;
  4: { list: LockReport[] };
  /** what a lock says, as its text */
  12: { id: string; msg: string };
  /** a lock was opened or locked */
  13: LockReport & { unlock_id?: number; unlock_method?: number };
  /** the hub has lost a lock, or heard late of what had happened meanwhile */
  14: LockReport;
}
