import { useEffect, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useTheme } from '../../app/theme/theme';
import { duration, radius } from '../../app/theme/tokens';

// The device that somebody has just added: the home screen goes to its tile, which glows once.

let newcomer: string | undefined;
const listeners = new Set<() => void>();

/** Names it by its root id; undefined once it has been seen. */
export function setNewcomer(rootId: string | undefined) {
  newcomer = rootId;
  for (const tell of listeners) tell();
}

function follow(tell: () => void) {
  listeners.add(tell);
  return () => void listeners.delete(tell);
}
export const useNewcomer = () => useSyncExternalStore(follow, () => newcomer);
/** Whether it is this one: the tiles of all others stay as they are. */
export const useIsNewcomer = (rootId: string) =>
  useSyncExternalStore(follow, () => newcomer === rootId);

/** ms */
const GLOWS = 1200;

/** A ring around the tile, which fades. */
export function Glow() {
  const palette = useTheme();
  const light = useSharedValue(0);
  useEffect(() => {
    light.value = withSequence(
      withTiming(1, { duration: duration.slow }),
      withDelay(GLOWS, withTiming(0, { duration: duration.slow })),
    );
  }, [light]);
  const style = useAnimatedStyle(() => ({ opacity: light.value }));
  return <Animated.View style={[styles.ring, { borderColor: palette.main }, style]} />;
}

/** Around the tile of a device that takes more than a second to answer. */
export function WaitingRing() {
  const palette = useTheme();
  return <Animated.View style={[styles.ring, styles.thin, { borderColor: palette.main }, waits]} />;
}

const waits = {
  opacity: 0,
  animationName: { from: { opacity: 0.2 }, to: { opacity: 1 } },
  animationDelay: '1000ms',
  animationDuration: '500ms',
  animationIterationCount: 'infinite',
  animationDirection: 'alternate',
} as const;

const styles = StyleSheet.create({
  ring: {
    ...StyleSheet.absoluteFill,
    borderWidth: 3,
    borderRadius: radius.xl,
    pointerEvents: 'none',
  },
  thin: { borderWidth: 1.5 },
});
