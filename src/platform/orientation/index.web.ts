import type { Orientation } from './types';

const lock = (side: 'portrait' | 'landscape') =>
  (screen.orientation as unknown as { lock(side: string): Promise<void> }).lock(side);

/** Only a browser on a phone, and only in full screen, holds its orientation. */
export const orientation = {
  lockPortrait: () => lock('portrait'),
  lockLandscape: () => lock('landscape'),
} satisfies Orientation;
