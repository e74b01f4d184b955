import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { useRounds } from '../../components/useRounds';

/** ms for a turn at full speed, and how much longer it takes when it only just moves */
const FASTEST = 500;
const LONGER = 2000;

/** A fan that turns as fast as the real one: 0 stands still, 100 is the highest speed. */
export function SpinningFan({ speed }: { speed: number }) {
  const styles = useStyles();
  const palette = useTheme();
  const turn = useRounds(FASTEST + LONGER * (1 - speed / 100), { isMoving: speed > 0 });
  const motion = useAnimatedStyle(() => ({ transform: [{ rotate: `${360 * turn.value}deg` }] }));
  return (
    <Animated.View style={[styles.fan, motion]}>
      <IconView
        icon="fan"
        iconSize={132}
        iconColor={speed ? palette.main : palette.bgSwitchBg}
        iconStyle={styles.icon}
      />
    </Animated.View>
  );
}

const useStyles = makeStyles(() => ({
  fan: {
    width: 160,
    height: 160,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
  },
  icon: { margin: 0 },
}));
