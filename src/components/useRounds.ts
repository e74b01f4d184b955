import { useEffect } from 'react';
import {
  cancelAnimation,
  Easing,
  type SharedValue,
  useReducedMotion,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { useIsInSight } from './useIsInSight';

interface Rounds {
  /** how many there are; without it they end with what they tell of */
  count?: number;
  isMoving?: boolean;
  /** every other round goes the way back */
  isToAndFro?: boolean;
  /** where it stands before it moves, and for people who want no motion */
  rest?: number;
}

/**
 * Goes from 0 to 1 again and again, `round` ms each time. Every frame of it costs the battery: it rests while
 * another screen covers this one, and what only decorates a screen gives a `count`.
 */
export function useRounds(round: number, rounds: Rounds = {}): SharedValue<number> {
  const { count = -1, isMoving = true, isToAndFro = false, rest = 0 } = rounds;
  const isStill = useReducedMotion();
  const isInSight = useIsInSight();
  const isPlaying = isMoving && isInSight && !isStill;
  const time = useSharedValue(rest);
  useEffect(() => {
    if (!isPlaying) return;
    time.value = 0;
    const easing = isToAndFro ? Easing.inOut(Easing.quad) : Easing.linear;
    time.value = withRepeat(withTiming(1, { duration: round, easing }), count, isToAndFro);
    return () => cancelAnimation(time);
  }, [isPlaying, round, count, isToAndFro, time]);
  return time;
}
