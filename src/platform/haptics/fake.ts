import type { Haptics } from './types';

export const haptics = {
  taps: 0,
  tap() {
    haptics.taps++;
  },
} satisfies Haptics & { taps: number };
