import { showNotice } from './show';
import type { Notices } from './types';

let report: ((data: Record<string, unknown>) => void) | undefined;

export const notices = {
  async start(_channel, onTap) {
    report = onTap;
  },
  post: async (notice) => showNotice(notice, () => report?.(notice.data)),
  setBadge(count) {
    (navigator as { setAppBadge?(count: number): Promise<void> })
      .setAppBadge?.(count)
      .catch(() => {});
  },
} satisfies Notices;
