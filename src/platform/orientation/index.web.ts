import type { Orientation } from './types';

const lock = (side: 'portrait' | 'landscape') =>
  (screen.orientation as unknown as { lock(side: string): Promise<void> }).lock(side);

/** Browsers can lock the orientation only on phones and in full-screen mode. */
export const orientation = {
  lockPortrait: () => lock('portrait'),
  lockLandscape: () => lock('landscape'),
} satisfies Orientation;
