import type { Location, Position } from './types';

/** Stands in Hanoi until a test moves it; null: nowhere to be found. */
export const place = { at: { latitude: 21.03, longitude: 105.85 } as Position | null };

export const location = {
  async current() {
    if (!place.at) throw new Error('No position in time');
    return place.at;
  },
} satisfies Location;
