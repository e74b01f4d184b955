import type { Notices } from './types';

let report: ((data: Record<string, unknown>) => void) | undefined;

export const notices = {
  async start(_channel, onTap) {
    report = onTap;
  },
  async post({ title, body, data }) {
    if (Notification.permission !== 'granted') return;
    const notice = new Notification(title, { body });
    notice.onclick = () => {
      window.focus();
      notice.close();
      report?.(data);
    };
  },
  setBadge(count) {
    (navigator as { setAppBadge?(count: number): Promise<void> })
      .setAppBadge?.(count)
      .catch(() => {});
  },
} satisfies Notices;
