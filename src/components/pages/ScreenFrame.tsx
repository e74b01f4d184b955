import type { ReactNode } from 'react';
import { ImageBackground, StyleSheet, View } from 'react-native';
import { useAppSelector } from '../../app/store';
import { getBackground } from '../../app/theme/background';
import { isDarkMode } from '../../app/theme/palette';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { AppButton } from '../buttons/AppButton';
import { textOn } from '../textOn';
import { AppBar } from './AppBar';
import { ScreenEnd } from './WindowRoom';

interface ScreenFrameProps {
  title: string;
  /** of a room, which tints the header in the light theme */
  color?: string;
  right?: ReactNode;
  /** a picture fills the whole screen */
  isHeaderHidden?: boolean;
  /** a bar with a colour of its own reaches the end of the window */
  hasFoot?: boolean;
  /** what the back button does; without it one screen back */
  onBack?: () => void;
  /** the button at the bottom */
  action?: { text: string; onPress: () => void; disabled?: boolean; loading?: boolean };
  children: ReactNode;
}

/** A screen on the app's background, with its title, and below it the button that ends what is done there. */
export function ScreenFrame(props: ScreenFrameProps) {
  const { title, color, right, onBack, action, children } = props;
  const palette = useTheme();
  const themeName = useAppSelector((state) => state.theme.name);
  const isTinted = !!color && !isDarkMode(themeName);
  return (
    <ImageBackground
      source={getBackground(themeName)}
      style={styles.screen}
      imageStyle={styles.picture}
    >
      {isTinted ? (
        <View
          style={[
            styles.tint,
            // The title is dark: a colour that would hide it only shimmers through.
            { backgroundColor: color, opacity: textOn(color) === palette.white ? 0.2 : 0.8 },
          ]}
        />
      ) : null}
      {props.isHeaderHidden ? null : (
        <AppBar title={title} onBackPress onBack={onBack} right={right} />
      )}
      <ScreenEnd
        isFull={props.isHeaderHidden || props.hasFoot}
        style={isTinted && [styles.sheet, { backgroundColor: palette.background }]}
      >
        {children}
        {action ? <AppButton {...action} style={styles.action} /> : null}
      </ScreenEnd>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: { width: '100%', height: '100%' },
  tint: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  sheet: { borderTopLeftRadius: 20, borderTopRightRadius: 20, overflow: 'hidden' },
  action: { marginTop: space.s, marginBottom: space.m, marginHorizontal: space.l },
});
