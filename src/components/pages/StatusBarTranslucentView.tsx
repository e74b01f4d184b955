import { StatusBar } from 'react-native';

/** The status bar over a dark picture or veil. */
export const StatusBarTranslucentView = () => (
  <StatusBar translucent backgroundColor="transparent" barStyle="light-content" />
);
