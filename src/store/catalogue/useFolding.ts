import { useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { duration } from '../../app/theme/tokens';

/** points that a list is drawn back before what lies on its beginning shows again */
const BACK = 60;

/**
 * For something that lies on the beginning of a list, `height` points high: it makes room while the list is read on,
 * and comes back at the top, or when the list is drawn back.
 */
export function useFolding(height: number) {
  const folded = useSharedValue(0);
  /** where the list is, and where it has turned round */
  const place = useRef({ last: 0, turned: 0, isDown: true }).current;
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    if (y === place.last) return;
    const isDown = y > place.last;
    if (isDown !== place.isDown) place.turned = place.last;
    place.isDown = isDown;
    place.last = y;
    const isBack = y <= 0 || place.turned - y >= BACK;
    if (isDown || isBack) folded.value = withTiming(isBack ? 0 : 1, { duration: duration.normal });
  };
  const style = useAnimatedStyle(() => ({
    opacity: 1 - folded.value,
    transform: [{ translateY: -folded.value * height }],
  }));
  return { style, onScroll };
}
