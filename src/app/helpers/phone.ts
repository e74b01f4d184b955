import { haptics } from '../../platform/haptics';
import { phoneInfo } from '../../platform/phoneInfo';

/** The browser counts as an Android phone. */
export const isAndroid = phoneInfo.os === 'android';
export const isIos = phoneInfo.os === 'ios';
export const isIpad = isIos && phoneInfo.isTablet;

/** For sizes and column counts only. */
export const isIpadOrTablet = () => phoneInfo.isTablet;

/** One short vibration. Whoever follows a device control asks the vibrate setting first. */
export const vibrateRun = () => haptics.tap();

/** Names of notice channels and of saved files begin with it. */
export const getAppName = () => phoneInfo.appName;

/** Android counts its builds over all processors; the last four digits are the build itself. */
export const getBuildNumber = (): string | number =>
  isIos ? phoneInfo.buildNumber : Number(phoneInfo.buildNumber) % 10000;

/** What the server is told about the phone. */
export interface PhoneInfo {
  brand: string;
  model: string;
  deviceName: string;
  sysName: string;
  sysVer: string;
  appVer: string;
}

export const getInfoDevicePhone = async (): Promise<PhoneInfo> => ({
  brand: phoneInfo.brand,
  model: phoneInfo.model,
  deviceName: await phoneInfo.getDeviceName(),
  sysName: phoneInfo.systemName,
  sysVer: phoneInfo.systemVersion,
  appVer: phoneInfo.appVersion,
});
