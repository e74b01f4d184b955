import type { Review } from './types';

/** Counts how often somebody was asked. */
export const review = {
  requests: 0,
  isAvailable: async () => true,
  async request() {
    review.requests++;
  },
} satisfies Review & { requests: number };
