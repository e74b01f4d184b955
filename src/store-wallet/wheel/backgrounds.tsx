import { StyleSheet, View } from 'react-native';
import { Circle, Path, Rect, Svg } from 'react-native-svg';
import { useTheme } from '../../app/theme/theme';

/** of the drawings; they reach beyond it where there is more room */
const SIDE = 300;
const MIDDLE = SIDE / 2;
const RAYS = 12;

/** A ray from the middle to beyond the corners. */
function rayPath(ray: number): string {
  const corner = (turn: number) => {
    const angle = (2 * Math.PI * turn) / RAYS;
    return `${MIDDLE + SIDE * Math.cos(angle)} ${MIDDLE + SIDE * Math.sin(angle)}`;
  };
  return `M${MIDDLE} ${MIDDLE}L${corner(ray)}L${corner(ray + 0.5)}Z`;
}
const rays = Array.from({ length: RAYS }, (_, ray) => rayPath(ray)).join('');

/** Rays that go out from the wheel. */
export function MiniGameBackground() {
  const { main } = useTheme();
  return (
    <View aria-hidden style={StyleSheet.absoluteFill}>
      <Svg
        width="100%"
        height="100%"
        viewBox={`0 0 ${SIDE} ${SIDE}`}
        preserveAspectRatio="xMidYMid slice"
      >
        <Path d={rays} fill={main} opacity={0.12} />
      </Svg>
    </View>
  );
}

/** place and turn; none where the words stand */
const PAPERS = [
  [38, 52, 20],
  [84, 22, 70],
  [222, 30, 35],
  [262, 70, 110],
  [30, 150, 80],
  [272, 168, 15],
  [58, 232, 130],
  [250, 236, 40],
] as const;

/** Rays and paper in the air, behind what somebody has won. */
export function PrizeBackground() {
  const { main, red, textWarning } = useTheme();
  const colors = [main, red, textWarning];
  return (
    <View aria-hidden style={StyleSheet.absoluteFill}>
      <MiniGameBackground />
      <Svg width="100%" height="100%" viewBox={`0 0 ${SIDE} ${SIDE}`} preserveAspectRatio="none">
        {PAPERS.map(([x, y, turn], at) => (
          <Rect
            key={turn}
            {...{ x: x - 4, y: y - 7, width: 8, height: 14, rx: 2 }}
            fill={colors[at % colors.length]}
            transform={`rotate(${turn} ${x} ${y})`}
          />
        ))}
      </Svg>
    </View>
  );
}

/** A few drops of rain, for who has won nothing. */
export function SadBackground() {
  const { textHind } = useTheme();
  return (
    <View aria-hidden style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%" viewBox={`0 0 ${SIDE} ${SIDE}`} preserveAspectRatio="none">
        {PAPERS.map(([x, y]) => (
          <Path
            key={x}
            d={`M${x} ${y - 9}c4 6 6 9 6 12a6 6 0 0 1 -12 0c0 -3 2 -6 6 -12z`}
            fill={textHind}
            opacity={0.35}
          />
        ))}
      </Svg>
    </View>
  );
}

const BULBS = 21;

/** The rim of a wheel, with lights on it. `side` and `width` are points. */
export function Rim({ side, width }: { side: number; width: number }) {
  const { main, white } = useTheme();
  const middle = side / 2;
  const radius = middle - width / 2;
  return (
    <Svg width={side} height={side}>
      <Circle cx={middle} cy={middle} r={radius} fill="none" stroke={main} strokeWidth={width} />
      {Array.from({ length: BULBS }, (_, bulb) => {
        const angle = (2 * Math.PI * bulb) / BULBS;
        return (
          <Circle
            // biome-ignore lint/suspicious/noArrayIndexKey: a light is its place on the rim
            key={bulb}
            cx={middle + radius * Math.sin(angle)}
            cy={middle - radius * Math.cos(angle)}
            r={width / 4}
            fill={white}
          />
        );
      })}
    </Svg>
  );
}
