import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { KEY_NAME_HOME_TAB } from '../app/constants/routes';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { useTheme } from '../app/theme/theme';
import { Logo } from '../components/pictures/Logo';
import { openWaitingLink } from './links';
import { startUp } from './startUp';

/** ms from the home tabs to the link that the app was opened with, so that the house is there first */
const LINK_DELAY = 500;

/** The brand's picture while the saved state comes back; then it makes way for the first screen. */
export function SplashScreenNew() {
  const palette = useTheme();
  useEffect(() => {
    startUp().then((route) => {
      RootNavigator.replace(route);
      if (route === KEY_NAME_HOME_TAB) setTimeout(openWaitingLink, LINK_DELAY);
    });
  }, []);
  return (
    <View style={[styles.screen, { backgroundColor: palette.background }]}>
      <Logo />
      <ActivityIndicator color={palette.main} style={styles.progress} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  progress: { position: 'absolute', bottom: 64 },
});
