import * as Notifications from 'expo-notifications';
import { receiving } from './receiving';
import type { Push } from './types';

export const push = {
  ...receiving,
  getToken: async () => String((await Notifications.getDevicePushTokenAsync()).data),
  deleteToken: () => Notifications.unregisterForNotificationsAsync(),
  subscribe: async (topic) => void (await Notifications.subscribeToTopicAsync(topic)),
  unsubscribe: async (topic) => void (await Notifications.unsubscribeFromTopicAsync(topic)),
} satisfies Push;
