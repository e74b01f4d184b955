import { applicationId } from 'expo-application';
import { ActivityAction, startActivityAsync } from 'expo-intent-launcher';
import { Linking } from 'react-native';
import type { OpenSettings } from './types';

const actions = {
  app: ActivityAction.APPLICATION_DETAILS_SETTINGS,
  location: ActivityAction.LOCATION_SOURCE_SETTINGS,
  wifi: ActivityAction.WIFI_SETTINGS,
  bluetooth: ActivityAction.BLUETOOTH_SETTINGS,
};

export const openSettings = {
  async page(name) {
    await startActivityAsync(
      actions[name],
      name === 'app' ? { data: `package:${applicationId}` } : undefined,
    );
  },
  async link(address) {
    await Linking.openURL(address);
  },
} satisfies OpenSettings;
