import type { Review } from './types';

/** Does nothing: websites can't be reviewed in an app store. */
export const review = {
  isAvailable: async () => false,
  request: async () => {},
} satisfies Review;
