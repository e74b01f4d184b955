import type { PhoneInfoService } from './types';

/** An Android 14 phone. Tests change its members. */
export const phoneInfo: PhoneInfoService = {
  os: 'android',
  apiLevel: 34,
  brand: 'Testbrand',
  manufacturer: 'Testmaker',
  model: 'Testphone',
  systemName: 'Android',
  systemVersion: '14',
  appId: 'com.sovelan.app',
  appName: 'Sovelan',
  appVersion: '1.0.0',
  buildNumber: '1',
  isTablet: false,
  canMulticast: true,
  getDeviceName: async () => 'Phone of a tester',
};
