import type { Haptics } from './types';

/** Counts the vibrations. */
export const haptics = {
  taps: 0,
  tap() {
    haptics.taps++;
  },
} satisfies Haptics & { taps: number };
