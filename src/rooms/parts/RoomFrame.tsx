import type { ReactNode } from 'react';
import { ImageBackground, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppSelector } from '../../app/store';
import { getBackground } from '../../app/theme/background';
import { isDarkMode } from '../../app/theme/palette';
import { space } from '../../app/theme/tokens';
import { AppBar } from '../../components/AppBar';
import { AppButton } from '../../components/AppButton';

interface RoomFrameProps {
  title: string;
  /** colour of the room, which tints the light theme */
  color?: string;
  right?: ReactNode;
  /** the button at the bottom */
  action?: { text: string; onPress: () => void; disabled?: boolean; loading?: boolean };
  children: ReactNode;
}

/** What the screens of rooms have in common. */
export function RoomFrame({ title, color, right, action, children }: RoomFrameProps) {
  const themeName = useAppSelector((state) => state.theme.name);
  const insets = useSafeAreaInsets();
  return (
    <ImageBackground
      source={getBackground(themeName)}
      style={styles.screen}
      imageStyle={styles.picture}
    >
      {color && !isDarkMode(themeName) ? (
        <View style={[StyleSheet.absoluteFill, styles.tint, { backgroundColor: color }]} />
      ) : null}
      <AppBar title={title} onBackPress right={right} />
      <View style={styles.screen}>{children}</View>
      {action ? (
        <AppButton {...action} style={[styles.action, { marginBottom: space.m + insets.bottom }]} />
      ) : null}
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: { width: '100%', height: '100%' },
  tint: { opacity: 0.5, pointerEvents: 'none' },
  action: { marginTop: space.s, marginHorizontal: space.l },
});
