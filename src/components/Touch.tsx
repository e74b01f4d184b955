import type { ReactNode, Ref } from 'react';
import {
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { liftedFinger } from '../platform/liftedFinger';

export interface TouchProps extends Omit<PressableProps, 'children' | 'style' | 'hitSlop'> {
  ref?: Ref<View>;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** opacity while it is pressed */
  pressedOpacity?: number;
  /** how far the touch area reaches beyond each side, in points */
  hitSlop?: number;
}

// Browsers would wait 50 ms before anything looks pressed; phones know the property by another name.
const AT_ONCE = { delayPressIn: 0 };

/** Anything that can be pressed; it fades under the finger. */
export function Touch({ style, children, hitSlop, pressedOpacity = 0.6, ...props }: TouchProps) {
  const { onLongPress } = props;
  return (
    <Pressable
      role="button"
      {...AT_ONCE}
      {...props}
      onLongPress={
        onLongPress &&
        ((event) => {
          liftedFinger.ignoreNext();
          onLongPress(event);
        })
      }
      hitSlop={hitSlop}
      style={({ pressed }) => [style, pressed && { opacity: pressedOpacity }]}
    >
      {/* Browsers know no touch area beyond the box: an empty child stands in for it. */}
      {Platform.OS === 'web' && hitSlop ? (
        <View style={[styles.beyond, { margin: -hitSlop }]} />
      ) : null}
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ beyond: { ...StyleSheet.absoluteFill } });
