import { Dimensions } from 'react-native';
import { phoneInfo } from '../../platform/phoneInfo';
import { isIpad } from '../helpers/phone';

const { width, height } = Dimensions.get('window');

/** Short and long side of the window at the start; the overlay sets them again after a rotation. */
export let WIDTH_SCREEN = Math.min(width, height);
export let HEIGHT_SCREEN = Math.max(width, height);
export function setWidthScreen(points: number) {
  WIDTH_SCREEN = points;
}
export function setHeightScreen(points: number) {
  HEIGHT_SCREEN = points;
}

/** A length that is 10 points larger on an iPad. */
export const size = (length: number) => (isIpad ? length + 10 : length);

// Lengths are drawn for a window of 375 x 812 points; smaller windows shrink them, larger ones don't.
export const widthResponsive = (length: number) => size(length) * Math.min(1, WIDTH_SCREEN / 375);
export const heightResponsive = (length: number) => size(length) * Math.min(1, HEIGHT_SCREEN / 812);

/** A text size that the phone's own font scale does not enlarge. */
export const fontSizeScale = (points = 14) => points / phoneInfo.fontScale;
