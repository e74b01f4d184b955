import { useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform } from 'react-native';

/** ms; in browsers, which don't report flings, a scroll event after a longer pause counts as a new fling */
const GESTURE_INTERVAL = 200;

/**
 * Scroll handlers for a list that only loads more when the user flings it towards its end. `onEnd` is called at most
 * once per fling.
 */
export function useFlings(onEnd: () => void) {
  const state = useRef({ isFlung: false, isNearEnd: false, lastStep: 0 }).current;
  const check = () => {
    if (!state.isFlung || !state.isNearEnd) return;
    state.isFlung = false;
    onEnd();
  };
  const onMomentumScrollBegin = () => {
    state.isFlung = true;
    check();
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    const remaining = contentSize.height - contentOffset.y - layoutMeasurement.height;
    state.isNearEnd = remaining <= layoutMeasurement.height / 2;
    const isNew = Date.now() - state.lastStep > GESTURE_INTERVAL;
    state.lastStep = Date.now();
    if (Platform.OS === 'web' && isNew) onMomentumScrollBegin();
    else check();
  };
  return { onMomentumScrollBegin, onScroll, scrollEventThrottle: 32 };
}
