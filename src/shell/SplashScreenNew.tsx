import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { useTheme } from '../app/theme/theme';
import { Logo } from '../components/pictures/Logo';
import { startUp } from './startUp';

/** The brand's picture while the saved state comes back; then it makes way for the first screen. */
export function SplashScreenNew() {
  const palette = useTheme();
  useEffect(() => {
    startUp().then((route) => RootNavigator.replace(route));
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
