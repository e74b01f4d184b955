import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { duration, space } from '../../app/theme/tokens';

/** points: the side of a round button in the corner */
export const CORNER_BUTTON = 52;
/** where nothing of it is to be seen */
const FAR = CORNER_BUTTON + 2 * space.l;
/** points by which a finger moves a list on purpose */
const MEANT = 12;

/** Takes the place of a list whenever it is scrolled, and lets `away` be 1 on the way down, else 0. */
export function useMakingWay(away: SharedValue<number>) {
  const last = useRef(0);
  return (y: number) => {
    if (Math.abs(y - last.current) < MEANT && y > 0) return;
    away.value = withTiming(y > last.current && y > 0 ? 1 : 0, { duration: duration.fast });
    last.current = y;
  };
}

interface CornerProps {
  /** from 0 to 1: it makes way for what lies below it */
  away: SharedValue<number>;
  /** it is in use, and stays */
  isHeld?: boolean;
  children: ReactNode;
}

/** Floats in the lower right corner, above a list. */
export function Corner({ away, isHeld = false, children }: CornerProps) {
  const place = useAnimatedStyle(() => ({
    transform: [{ translateY: isHeld ? 0 : away.value * FAR }],
  }));
  return (
    <View style={styles.screen}>
      <Animated.View style={[styles.corner, place]}>{children}</Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    pointerEvents: 'box-none',
  },
  corner: {
    margin: space.l,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: space.s,
    pointerEvents: 'box-none',
  },
});
