/** What the phone and the installed app are. */
export interface PhoneInfoService {
  os: 'android' | 'ios';
  /** Android's API level (33 is Android 13); 0 on iOS */
  apiLevel: number;
  brand: string;
  manufacturer: string;
  model: string;
  systemName: string;
  systemVersion: string;
  /** the id under which the stores know the app */
  appId: string;
  appName: string;
  appVersion: string;
  buildNumber: string;
  isTablet: boolean;
  fontScale: number;
  /** the name that its owner gave the phone */
  getDeviceName(): Promise<string>;
}
