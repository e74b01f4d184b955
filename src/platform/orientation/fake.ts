import type { Orientation } from './types';

export const orientation = {
  locked: '' as '' | 'portrait' | 'landscape',
  async lockPortrait() {
    orientation.locked = 'portrait';
  },
  async lockLandscape() {
    orientation.locked = 'landscape';
  },
} satisfies Orientation & { locked: string };
