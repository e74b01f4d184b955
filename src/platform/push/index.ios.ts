import {
  deleteToken,
  getMessaging,
  getToken,
  subscribeToTopic,
  unsubscribeFromTopic,
} from '@react-native-firebase/messaging';
import { getDevicePushTokenAsync } from 'expo-notifications';
import { receiving } from './receiving';
import type { Push } from './types';

/**
 * Apple's own service has no topics, and a token that the sender does not understand: the messaging service that
 * also reaches Android phones stands before it. A build without the maker's file for it (README) has none of this:
 * every step fails there.
 */
export const push = {
  ...receiving,
  async getToken() {
    // It makes its token of Apple's, which has to be there first.
    await getDevicePushTokenAsync();
    return getToken(getMessaging());
  },
  deleteToken: async () => deleteToken(getMessaging()),
  subscribe: async (topic) => subscribeToTopic(getMessaging(), topic),
  unsubscribe: async (topic) => unsubscribeFromTopic(getMessaging(), topic),
} satisfies Push;
