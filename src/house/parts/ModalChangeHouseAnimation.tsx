import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useEffectEvent } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import type { HouseRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { HEIGHT_SCREEN, WIDTH_SCREEN } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { Layer } from '../../components/Layer';
import { TextView } from '../../components/TextView';

/** ms for which the way is shown: the more favourites the new house has, the longer they take to come */
export const timeOfWay = (favourites: number) =>
  Math.min(Math.max(Math.max(favourites, 10) * (favourites > 100 ? 50 : 100), 2000), 5000);

interface ModalChangeHouseAnimationProps {
  isVisible: boolean;
  /** It hides itself when the time is over. */
  setIsVisible: (isVisible: boolean) => void;
  targetHouse?: HouseRecord | null;
  style?: StyleProp<ViewStyle>;
}

/** Covers the screen while the house changes. */
export function ModalChangeHouseAnimation(props: ModalChangeHouseAnimationProps) {
  const { isVisible, setIsVisible, targetHouse, style } = props;
  const palette = useTheme();
  const time = useAppSelector((state) => timeOfWay(state.device.deviceSuggest?.length ?? 0));
  const hide = useEffectEvent(() => setIsVisible(false));
  useEffect(() => {
    if (!isVisible) return;
    const timer = setTimeout(() => hide(), time);
    return () => clearTimeout(timer);
  }, [isVisible, time]);
  return (
    <Layer isVisible={isVisible} veil={palette.btnGreen} label={translate('loading')}>
      {() => (
        <View style={[styles.screen, style]}>
          <LinearGradient
            colors={[palette.white, palette.btnGreen]}
            locations={[0, 0.6]}
            style={StyleSheet.absoluteFill}
          />
          <Way />
          <View style={styles.texts}>
            <TextView
              text={translate('movingIn', { name: targetHouse?.name })}
              role="status"
              style={styles.text}
            />
          </View>
        </View>
      )}
    </Layer>
  );
}

const SIDE = 0.7 * WIDTH_SCREEN;
const ICON = 72;

/** Somebody walks from one house to the other, again and again. */
function Way() {
  const { btnGreen } = useTheme();
  const way = useSharedValue(0);
  useEffect(() => {
    way.value = withRepeat(
      withTiming(1, { duration: 1200, easing: Easing.inOut(Easing.quad) }),
      -1,
    );
  }, [way]);
  const motion = useAnimatedStyle(() => ({
    opacity: 4 * Math.min(way.value, 1 - way.value),
    transform: [{ translateX: way.value * (SIDE - 2 * ICON - space.xl) }],
  }));
  return (
    <View style={styles.way} aria-hidden>
      <IconView icon="home-outline" iconSize={ICON} iconColor={btnGreen} iconStyle={styles.icon} />
      <Animated.View style={[styles.walker, motion]}>
        <IconView icon="walk" iconSize={28} iconColor={btnGreen} iconStyle={styles.icon} />
      </Animated.View>
      <IconView icon="home" iconSize={ICON} iconColor={btnGreen} iconStyle={styles.icon} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  way: {
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    width: SIDE,
    marginTop: 0.2 * HEIGHT_SCREEN,
  },
  walker: { position: 'absolute', left: ICON },
  icon: { margin: 0 },
  texts: {
    ...StyleSheet.absoluteFill,
    top: '40%',
    justifyContent: 'center',
    paddingHorizontal: space.xl,
  },
  text: {
    textAlign: 'center',
    fontSize: fontSize.title,
    fontWeight: fontWeight.bold,
    color: '#FFFFFF',
  },
});
