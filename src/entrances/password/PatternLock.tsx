import { useRef, useState } from 'react';
import { View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { Line, Svg } from 'react-native-svg';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';

const COLUMNS = 3;
const POINTS = Array.from({ length: COLUMNS * COLUMNS }, (_, index) => index);
/** Side of the area, and how near the finger must come to a point, in points. */
const SIDE = 300;
const NEAR = 36;

const centerOf = (index: number) => ({
  x: ((index % COLUMNS) + 0.5) * (SIDE / COLUMNS),
  y: (Math.floor(index / COLUMNS) + 0.5) * (SIDE / COLUMNS),
});
const pointAt = (x: number, y: number) =>
  POINTS.find((index) => {
    const center = centerOf(index);
    return Math.hypot(center.x - x, center.y - y) < NEAR;
  });

interface PatternLockProps {
  /** Given the touched points in their order, each as a digit from 0. */
  onFinish: (pattern: string) => void;
  /** the drawing was wrong */
  isWrong: boolean;
  onStart?: () => void;
}

/** Nine points that a finger connects. */
export function PatternLock({ onFinish, isWrong, onStart }: PatternLockProps) {
  const palette = useTheme();
  const styles = useStyles();
  const [pattern, setPattern] = useState<readonly number[]>([]);
  const [finger, setFinger] = useState<{ x: number; y: number } | null>(null);
  // A quick finger sends several points before the next drawing.
  const drawn = useRef<number[]>([]);

  const touch = ({ x, y }: { x: number; y: number }) => {
    setFinger({ x, y });
    const point = pointAt(x, y);
    if (point === undefined || drawn.current.includes(point)) return;
    drawn.current.push(point);
    setPattern([...drawn.current]);
  };
  const pan = Gesture.Pan()
    .minDistance(0)
    .runOnJS(true)
    .onBegin((event) => {
      drawn.current = [];
      setPattern([]);
      onStart?.();
      touch(event);
    })
    .onUpdate(touch)
    .onFinalize(() => {
      setFinger(null);
      const text = drawn.current.join('');
      if (text) onFinish(text);
    });

  const color = isWrong ? palette.door.red : palette.main;
  const way = [...pattern.map(centerOf), ...(finger && pattern.length ? [finger] : [])];
  return (
    <GestureDetector gesture={pan}>
      <View testID="pattern" accessible aria-label={translate('password.draw')} style={styles.area}>
        <View style={styles.lines}>
          <Svg width={SIDE} height={SIDE}>
            {way.slice(1).map((to, at) => (
              <Line
                // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place on the way
                key={at}
                x1={way[at]?.x}
                y1={way[at]?.y}
                x2={to.x}
                y2={to.y}
                stroke={color}
                strokeWidth={4}
                strokeLinecap="round"
              />
            ))}
          </Svg>
        </View>
        {POINTS.map((point) => (
          <View key={point} style={styles.cell}>
            <View
              style={[
                styles.point,
                pattern.includes(point) && { backgroundColor: color, transform: [{ scale: 1.6 }] },
              ]}
            />
          </View>
        ))}
      </View>
    </GestureDetector>
  );
}

const useStyles = makeStyles((palette) => ({
  area: { width: SIDE, height: SIDE, flexDirection: 'row', flexWrap: 'wrap', alignSelf: 'center' },
  lines: { position: 'absolute', pointerEvents: 'none' },
  cell: {
    width: SIDE / COLUMNS,
    height: SIDE / COLUMNS,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  point: { width: 16, height: 16, borderRadius: radius.round, backgroundColor: palette.icon },
}));
