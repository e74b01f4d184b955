import { useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform } from 'react-native';

/** ms without a step after which the next one begins a new movement; browsers tell of steps alone */
const REST = 200;

interface Flings {
  /** The finger has begun to draw the list. */
  onDrag: () => void;
  /** The end is near: once for each time that the list was thrown. */
  onEnd: () => void;
}

/** What a list needs that reads on only when somebody throws it towards its end. */
export function useFlings({ onDrag, onEnd }: Flings) {
  const state = useRef({ isThrown: false, isNearEnd: false, lastStep: 0 }).current;
  const check = () => {
    if (!state.isThrown || !state.isNearEnd) return;
    state.isThrown = false;
    onEnd();
  };
  const onMomentumScrollBegin = () => {
    state.isThrown = true;
    check();
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    const rest = contentSize.height - contentOffset.y - layoutMeasurement.height;
    state.isNearEnd = rest <= layoutMeasurement.height / 2;
    const isNew = Date.now() - state.lastStep > REST;
    state.lastStep = Date.now();
    if (Platform.OS === 'web' && isNew) {
      onDrag();
      onMomentumScrollBegin();
    } else check();
  };
  return { onScrollBeginDrag: onDrag, onMomentumScrollBegin, onScroll, scrollEventThrottle: 32 };
}
