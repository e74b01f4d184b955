import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { textOn } from '../textOn';
import { useRounds } from '../useRounds';

interface SkeletonShimmerSVGProps {
  /** of the block, "#rrggbb" */
  baseColor: string;
}

/** A light that sweeps over the block that it stands in, from left to right, again and again. */
export function SkeletonShimmerSVG({ baseColor }: SkeletonShimmerSVGProps) {
  const progress = useRounds(1300);
  const sweep = useAnimatedStyle(() => ({
    transform: [{ translateX: `${(3 * progress.value - 1) * 100}%` }],
  }));
  const clear = `${baseColor}00` as const;
  const isDark = textOn(baseColor) === '#FFFFFF';
  const light = `rgba(255, 255, 255, ${isDark ? 0.1 : 0.5})`;
  return (
    <Animated.View style={[StyleSheet.absoluteFill, sweep]}>
      <LinearGradient
        colors={[clear, light, clear]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}
