import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { makeStyles } from '../../app/theme/theme';
import { duration, radius, space } from '../../app/theme/tokens';

const SLATS = Array.from({ length: 9 }, (_, at) => at);

/** A way in under its box, with the roller door as far down as it is now. */
export function DoorPicture({ percent }: { percent: number }) {
  const styles = useStyles();
  return (
    <View aria-hidden style={styles.scene}>
      <View style={styles.box} />
      <View style={styles.opening}>
        <View style={styles.floor} />
        <Animated.View
          style={[
            styles.curtain,
            {
              top: `${-0.94 * percent}%`,
              transitionProperty: 'top',
              transitionDuration: `${duration.slow}ms`,
            },
          ]}
        >
          {SLATS.map((slat) => (
            <View key={slat} style={styles.slat} />
          ))}
        </Animated.View>
      </View>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  scene: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: 420,
    aspectRatio: 1.55,
    alignItems: 'center',
    justifyContent: 'flex-end',
    overflow: 'hidden',
    borderRadius: radius.l,
    backgroundColor: palette.roomColor.color2,
  },
  box: {
    width: '78%',
    height: '10%',
    borderRadius: radius.s / 2,
    backgroundColor: palette.textInputBorder,
  },
  opening: {
    width: '72%',
    height: '72%',
    overflow: 'hidden',
    backgroundColor: palette.roomColor.color10,
  },
  floor: {
    position: 'absolute',
    bottom: 0,
    width: '100%',
    height: '22%',
    backgroundColor: palette.roomColor.color1,
  },
  curtain: { position: 'absolute', width: '100%', height: '100%' },
  slat: {
    flex: 1,
    borderBottomWidth: 2,
    borderColor: palette.textInputBorder,
    backgroundColor: palette.bgButtonSecond,
    marginBottom: space.xs / 4,
  },
}));
