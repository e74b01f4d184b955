import type { Review } from './types';

/** There is no app store to rate a page in. */
export const review = {
  isAvailable: async () => false,
  request: async () => {},
} satisfies Review;
