import { LinearGradient } from 'expo-linear-gradient';
import { memo, useEffect, useRef } from 'react';
import { type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { isIos } from '../../app/helpers/phone';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import type { Palette } from '../../app/theme/palette';
import { TOUCH } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { moderated } from '../scale';
import { Touch } from '../Touch';
import { offsetOf, settled, stepped, valueAt } from './sliderValue';

export interface CustomSliderProps {
  value?: number;
  min: number;
  max: number;
  /** the least value on which a drag ends */
  minLimit?: number;
  /** it may end on 0 too */
  canTurnOff?: boolean;
  /** during a drag, whenever the value changes */
  onValueChange?: (value: number) => void;
  onValueChangeFinish?: (value: number) => void;
  /** points */
  sliderLength: number;
  theme: Palette;
  gradientColors?: readonly [string, string, ...string[]];
  trackColor?: string;
  /** fills the track up to the thumb */
  showProgress?: boolean;
  progressColor?: string;
  showIcon?: boolean;
  icon?: string;
  iconImage?: ImageSourcePropType;
  isFeather?: boolean;
  /** a value from outside slides the thumb */
  smoothAnimation?: boolean;
  /** ms */
  animationDuration?: number;
  /** what it sets, for screen readers */
  'aria-label'?: string;
  /** The person may not move it: it is dim, and tells why when it is pressed. */
  refuse?: () => void;
}

/** How far the thumb can be grabbed beside its edge. */
const GRIP = 20;
const TRACK = 18;

/** A whole number on a track. The thumb follows the finger without waiting for the screen. */
export const CustomSlider = memo(function CustomSlider(props: CustomSliderProps) {
  const { value = 0, min, max, minLimit, canTurnOff = false, sliderLength, theme } = props;
  const { gradientColors, trackColor, showProgress, progressColor, isFeather = true } = props;
  const { onValueChange, onValueChangeFinish, smoothAnimation, animationDuration = 300 } = props;
  const { refuse } = props;
  const thumb = moderated(isIos ? 36 : 32);
  const travel = Math.max(0, sliderLength - thumb);
  const track = { min, max, travel };

  const offset = useSharedValue(offsetOf(value, track));
  const start = useSharedValue(0);
  const last = useSharedValue(value);
  const isActive = useSharedValue(false);
  const isDragging = useRef(false);

  useEffect(() => {
    if (isDragging.current) return;
    const end = offsetOf(value, { min, max, travel });
    offset.value = smoothAnimation ? withTiming(end, { duration: animationDuration }) : end;
  }, [value, min, max, travel, smoothAnimation, animationDuration, offset]);

  const begin = () => {
    isDragging.current = true;
  };
  const move = (next: number) => onValueChange?.(next);
  const end = (next: number) => {
    isDragging.current = false;
    onValueChangeFinish?.(next);
  };

  const pan = Gesture.Pan()
    .enabled(!refuse)
    .activeOffsetX([-3, 3])
    .onStart(() => {
      isActive.value = true;
      start.value = offset.value;
      last.value = valueAt(offset.value, track);
      scheduleOnRN(begin);
    })
    .onUpdate((event) => {
      offset.value = Math.min(Math.max(start.value + event.translationX, 0), travel);
      const next = valueAt(offset.value, track);
      if (next === last.value) return;
      last.value = next;
      scheduleOnRN(move, next);
    })
    .onFinalize(() => {
      if (!isActive.value) return;
      isActive.value = false;
      const under = valueAt(offset.value, track);
      const next = settled(under, minLimit, canTurnOff);
      if (next !== under) offset.value = withTiming(offsetOf(next, track), { duration: 180 });
      scheduleOnRN(end, next);
    });

  const step = (by: number) => {
    // What comes from outside while the key is down would be taken for its value.
    begin();
    const next = stepped(valueAt(offset.value, track), by, track, minLimit, canTurnOff);
    offset.value = offsetOf(next, track);
    onValueChange?.(next);
  };
  const finish = () => end(valueAt(offset.value, track));
  const small = Math.max(1, Math.round((max - min) / 100));
  const keys: Record<string, number> = {
    ArrowRight: small,
    ArrowUp: small,
    ArrowLeft: -small,
    ArrowDown: -small,
    PageUp: small * 10,
    PageDown: -small * 10,
    Home: min - max,
    End: max - min,
  };
  // Only browsers know keys and a place in the tab order. A key that is held down finishes once.
  const keyboard = refuse
    ? {}
    : {
        tabIndex: 0 as const,
        onKeyDown: (event: { key: string; preventDefault: () => void }) => {
          const by = keys[event.key];
          if (by === undefined) return;
          event.preventDefault();
          step(by);
        },
        onKeyUp: (event: { key: string }) => {
          if (event.key in keys) finish();
        },
      };

  const thumbStyle = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  const barStyle = useAnimatedStyle(() => ({ width: offset.value + thumb / 2 }));
  const edge = { borderWidth: 1, borderColor: theme.border };
  return (
    <View style={[styles.row, refuse && styles.refused]}>
      {props.showIcon === false ? null : (
        <IconView
          icon={props.icon}
          image={props.iconImage}
          isFeather={isFeather}
          iconSize={20}
          iconColor={theme.text}
          iconStyle={{ margin: 0, marginRight: 0.04 * WIDTH_SCREEN }}
        />
      )}
      <View style={{ width: sliderLength, height: TRACK, justifyContent: 'center' }}>
        <View style={[styles.track, edge, { backgroundColor: trackColor ?? theme.bgSwitchBg }]}>
          {gradientColors ? (
            <LinearGradient
              colors={gradientColors}
              start={{ x: 0, y: 0 }}
              end={{ x: 1, y: 0 }}
              style={StyleSheet.absoluteFill}
            />
          ) : null}
        </View>
        {showProgress ? (
          <Animated.View
            style={[styles.bar, edge, { backgroundColor: progressColor ?? theme.main }, barStyle]}
          />
        ) : null}
        <GestureDetector gesture={pan} touchAction="pan-y">
          <Animated.View
            {...keyboard}
            accessible
            role="slider"
            aria-label={props['aria-label']}
            aria-valuemin={min}
            aria-valuemax={max}
            aria-valuenow={value}
            aria-disabled={!!refuse}
            accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
            onAccessibilityAction={({ nativeEvent }) => {
              if (refuse) return refuse();
              step(nativeEvent.actionName === 'increment' ? small * 5 : -small * 5);
              finish();
            }}
            style={[styles.grip, thumbStyle]}
          >
            <View
              style={[styles.thumb, edge, { width: thumb, height: thumb, borderRadius: thumb / 2 }]}
            />
          </Animated.View>
        </GestureDetector>
      </View>
      {refuse ? (
        <Touch
          aria-label={props['aria-label']}
          aria-disabled
          onPressIn={refuse}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
    </View>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    minHeight: TOUCH,
    marginVertical: 4,
  },
  refused: { opacity: 0.5 },
  track: { ...StyleSheet.absoluteFill, borderRadius: 15, overflow: 'hidden' },
  bar: { position: 'absolute', left: 0, height: TRACK, borderRadius: 15 },
  grip: {
    position: 'absolute',
    left: -GRIP,
    padding: GRIP,
    borderRadius: 50,
    outlineOffset: 4 - GRIP,
  },
  thumb: { backgroundColor: '#FFFFFF', boxShadow: '0px 1px 4px rgba(0, 0, 0, 0.25)' },
});
