import type { Review } from './types';

export const review = {
  requests: 0,
  isAvailable: async () => true,
  async request() {
    review.requests++;
  },
} satisfies Review & { requests: number };
