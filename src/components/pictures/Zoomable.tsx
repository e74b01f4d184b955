import { type ReactNode, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { duration } from '../../app/theme/tokens';

/** times its size */
const CLOSE_UP = 2.5;
const CLOSEST = 5;

interface ZoomableProps {
  /** points */
  width: number;
  height: number;
  /** told whether it is nearer than usual: then a finger moves it */
  onNear?: (isNear: boolean) => void;
  'aria-hidden'?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Two fingers or two taps bring what it holds nearer; then a finger moves it. */
export function Zoomable({ width, height, onNear, style, children, ...props }: ZoomableProps) {
  const [isNear, setNear] = useState(false);
  const scale = useSharedValue(1);
  const startScale = useSharedValue(1);
  const place = { x: useSharedValue(0), y: useSharedValue(0) };
  const start = { x: useSharedValue(0), y: useSharedValue(0) };

  const tellNear = (next: boolean) => {
    setNear(next);
    onNear?.(next);
  };
  const settle = (next: number) => {
    'worklet';
    const motion = { duration: duration.normal };
    scale.value = withTiming(next, motion);
    // No part of the screen stays empty beside it.
    const keep = (value: number, side: number) => {
      const most = (side * (next - 1)) / 2;
      return Math.min(Math.max(value, -most), most);
    };
    place.x.value = withTiming(keep(place.x.value, width), motion);
    place.y.value = withTiming(keep(place.y.value, height), motion);
    scheduleOnRN(tellNear, next > 1);
  };

  const pinch = Gesture.Pinch()
    .onStart(() => {
      startScale.value = scale.value;
    })
    .onUpdate((event) => {
      scale.value = Math.min(startScale.value * event.scale, CLOSEST);
    })
    .onEnd(() => settle(Math.max(1, scale.value)));
  const pan = Gesture.Pan()
    .enabled(isNear)
    .onStart(() => {
      start.x.value = place.x.value;
      start.y.value = place.y.value;
    })
    .onUpdate(({ translationX, translationY }) => {
      place.x.value = start.x.value + translationX;
      place.y.value = start.y.value + translationY;
    })
    .onEnd(() => settle(scale.value));
  const tapTwice = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd(() => settle(scale.value > 1 ? 1 : CLOSE_UP));

  const look = useAnimatedStyle(() => ({
    transform: [
      { translateX: place.x.value },
      { translateY: place.y.value },
      { scale: scale.value },
    ],
  }));
  return (
    <GestureDetector
      gesture={Gesture.Race(tapTwice, Gesture.Simultaneous(pinch, pan))}
      touchAction={isNear ? 'none' : 'pan-x'}
    >
      <Animated.View {...props} style={[{ width, height }, style, look]}>
        {children}
      </Animated.View>
    </GestureDetector>
  );
}
