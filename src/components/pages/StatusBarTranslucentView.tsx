import { StatusBar } from 'react-native';

/** Makes the icons of the status bar light, for a dark picture or backdrop. */
export const StatusBarTranslucentView = () => (
  <StatusBar translucent backgroundColor="transparent" barStyle="light-content" />
);
