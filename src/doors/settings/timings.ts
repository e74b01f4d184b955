import type { TextKey } from '../../app/texts/translate';
import type { DebounceTime } from '../replies';

/** Timings of a door out of the box, in ms. */
export const usualTimings: DebounceTime = { tmin: 70, tmax: 1500, twait: 2000, tcheck: 500 };

/** What is wrong with timings; undefined when the door can take them. */
export function faultOf({ tmin, tmax, twait, tcheck }: DebounceTime): TextKey | undefined {
  if (tmin < 25) return 'door.tminError';
  if (tmin > tmax) return 'door.tminTmaxError';
  if (twait < 2000) return 'door.twaitWarning';
  if (tcheck < 500) return 'door.tcheckError';
}

/** The door takes a longer press than this, but people rarely mean it. */
export const LONG_PRESS = 2000;
