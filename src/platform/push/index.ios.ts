import {
  deleteToken,
  getMessaging,
  getToken,
  subscribeToTopic,
  unsubscribeFromTopic,
} from '@react-native-firebase/messaging';
import { getDevicePushTokenAsync } from 'expo-notifications';
import { TurboModuleRegistry } from 'react-native';
import { receiving } from './receiving';
import type { Push } from './types';

/**
 * Apple's own service has no topics, and a token that the sender does not understand: the messaging service that
 * also reaches Android phones stands before it. A build without the maker's file for it (README) has none of this,
 * and ends when the package is as much as loaded: so this comes first in every step.
 */
function theService() {
  if (!TurboModuleRegistry.get('NativeRNFBTurboApp'))
    throw new Error('This build gets no push messages');
  return getMessaging();
}

export const push = {
  ...receiving,
  async getToken() {
    const service = theService();
    // It makes its token of Apple's, which has to be there first.
    await getDevicePushTokenAsync();
    return getToken(service);
  },
  async deleteToken() {
    const service = theService();
    await deleteToken(service);
  },
  async subscribe(topic) {
    const service = theService();
    await subscribeToTopic(service, topic);
  },
  async unsubscribe(topic) {
    const service = theService();
    await unsubscribeFromTopic(service, topic);
  },
} satisfies Push;
