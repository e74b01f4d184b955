import { ignoreFailure } from '../ignoreFailure';
import { removeNotifications, showNotification } from './showNotification';
import type { LocalNotifications } from './types';

let report: ((data: Record<string, unknown>) => void) | undefined;

export const localNotifications = {
  async start(_channel, onTap) {
    report = onTap;
  },
  post: async (notification) => showNotification(notification, () => report?.(notification.data)),
  setBadge(count) {
    (navigator as { setAppBadge?(count: number): Promise<void> })
      .setAppBadge?.(count)
      .catch(ignoreFailure);
  },
  removeAll: removeNotifications,
} satisfies LocalNotifications;
