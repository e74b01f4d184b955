import type { Channel, LocalNotification, LocalNotifications } from './types';

/** The notifications in the phone's list, and the number on the app icon. */
export const shown = {
  channel: null as Channel | null,
  notifications: [] as LocalNotification[],
  badge: 0,
};

let report: ((data: Record<string, unknown>) => void) | undefined;

export const localNotifications = {
  async start(channel, onTap) {
    shown.channel = channel;
    report = onTap;
  },
  post: async (notification) => void shown.notifications.push(notification),
  setBadge(count) {
    shown.badge = count;
  },
  removeAll() {
    shown.notifications = [];
  },
} satisfies LocalNotifications;

export const tapNotification = (notification: LocalNotification) => report?.(notification.data);
