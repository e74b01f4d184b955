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
