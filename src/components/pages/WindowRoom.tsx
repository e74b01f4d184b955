import { createContext, type ReactNode, use, useMemo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import {
  type EdgeInsets,
  SafeAreaInsetsContext,
  useSafeAreaInsets,
} from 'react-native-safe-area-context';
import { phoneKeyboard } from '../../platform/keyboard';

// The app reaches from edge to edge, below the phone's own bars. Whoever makes room for them says so to what is
// inside: `useSafeAreaInsets` tells how much is still to be left free.

interface RoomProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** of the whole window, however much of them has room already */
const WindowInsets = createContext<EdgeInsets | null>(null);

/** The whole window, or a layer over it, as far as the keyboard leaves it free. */
export function KeyboardRoom({ style, children }: RoomProps) {
  const around = useSafeAreaInsets();
  const insets = use(WindowInsets) ?? around;
  const covered = phoneKeyboard.useHeight(insets.bottom);
  const left = useMemo(() => (covered ? { ...insets, bottom: 0 } : insets), [insets, covered]);
  return (
    <WindowInsets value={insets}>
      <SafeAreaInsetsContext value={left}>
        <View style={[styles.fill, style, { paddingBottom: covered }]}>{children}</View>
      </SafeAreaInsetsContext>
    </WindowInsets>
  );
}

interface ScreenEndProps extends RoomProps {
  /** A picture, or a bar with a colour of its own, reaches the edge: the content leaves the room itself. */
  isFull?: boolean;
}

/** The content of a screen: it ends above the phone's navigation bar. */
export function ScreenEnd({ isFull, style, children }: ScreenEndProps) {
  const insets = useSafeAreaInsets();
  const left = useMemo(() => (isFull ? insets : { ...insets, bottom: 0 }), [isFull, insets]);
  return (
    <SafeAreaInsetsContext value={left}>
      <View style={[styles.fill, style, { paddingBottom: insets.bottom - left.bottom }]}>
        {children}
      </View>
    </SafeAreaInsetsContext>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
