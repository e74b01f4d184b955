import type { ImageSourcePropType } from 'react-native';
import { appStore } from '../store';
import { isDarkMode } from './palette';

/** The picture that lies, blurred, behind whole screens; that of the current theme unless one is named. */
export const getBackground = (themeName = appStore.getState().theme.name): ImageSourcePropType =>
  isDarkMode(themeName) ? require('./backgroundDark.png') : require('./backgroundLight.png');
