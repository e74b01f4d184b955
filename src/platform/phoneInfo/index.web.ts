import Constants from 'expo-constants';
import type { PhoneInfoService } from './types';

/** The browser stands for an Android phone, or for a tablet when its window is that large. */
export const phoneInfo: PhoneInfoService = {
  os: 'android',
  apiLevel: 34,
  brand: 'Browser',
  manufacturer: 'Browser',
  model: 'Browser',
  systemName: 'Android',
  systemVersion: '14',
  appId: Constants.expoConfig?.android?.package ?? '',
  appName: Constants.expoConfig?.name ?? '',
  appVersion: Constants.expoConfig?.version ?? '',
  buildNumber: '1',
  isTablet: Math.min(window.innerWidth, window.innerHeight) >= 600,
  fontScale: 1,
  getDeviceName: async () => 'Browser',
};
