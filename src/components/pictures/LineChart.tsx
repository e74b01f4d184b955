import { useId, useState } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Line, LinearGradient, Path, Stop, Text as SvgText } from 'react-native-svg';
import { writeNumber } from '../../app/helpers/values';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { TextView } from '../TextView';
import { textOn } from '../textOn';

export interface ChartPoint {
  /** place from the left, 0 to 1 */
  at: number;
  value: number;
  /** what stands in its bubble, above the value */
  label: string;
}

interface LineChartProps {
  points: readonly ChartPoint[];
  /** texts under the chart, at their places from the left */
  axis: readonly { at: number; text: string }[];
  /** turned upright, so that there is room for many */
  isAxisTurned?: boolean;
  color: string;
  unit: string;
  height: number;
  /** lets the values stand on 0, in place of the least of them */
  isFromZero?: boolean;
  /** a value, as it stands beside the chart and in its bubbles; with one decimal when left out */
  write?: (value: number) => string;
  /** what a screen reader says of it */
  'aria-label': string;
}

const SEGMENTS = 5;
const RIGHT = 24;
const TOP = 20;
const BOTTOM = 26;
const BOTTOM_TURNED = 52;
/** points from a dot at which a tap still means it */
const REACH = 24;
const BUBBLE = 90;

interface Place {
  x: number;
  y: number;
}

/** How steep the line is in each point; level where it turns, so that it never shows more than was measured. */
function slopesOf(places: readonly Place[]): number[] {
  const steps = places.slice(1).map(({ x, y }, index) => {
    const before = places[index] as Place;
    return (y - before.y) / (x - before.x || 1);
  });
  return places.map((_, index) => {
    const [before, after] = [steps[index - 1], steps[index]];
    if (before === undefined || after === undefined) return before ?? after ?? 0;
    return before * after > 0 ? (2 * before * after) / (before + after) : 0;
  });
}

/** The path of a smooth line. */
export function lineThrough(places: readonly Place[]): string {
  const slopes = slopesOf(places);
  return places
    .map(({ x, y }, index) => {
      const before = places[index - 1];
      if (!before) return `M${x} ${y}`;
      const third = (x - before.x) / 3;
      const out = before.y + third * (slopes[index - 1] ?? 0);
      const into = y - third * (slopes[index] ?? 0);
      return `C${before.x + third} ${out} ${x - third} ${into} ${x} ${y}`;
    })
    .join('');
}

interface ChartLevelProps {
  y: number;
  from: number;
  to: number;
  text: string;
}

/** the widest that a digit gets in the texts of a chart */
const DIGIT = 8;

/** How far from the left a chart begins, so that these texts stand beside it. */
export const roomFor = (texts: readonly string[]) =>
  space.l + DIGIT * Math.max(...texts.map((text) => text.replace(/[.,]/g, '').length));

/** A line across a chart, with what its height stands for. */
export function ChartLevel({ y, from, to, text }: ChartLevelProps) {
  const palette = useTheme();
  return (
    <>
      <Line x1={from} x2={to} y1={y} y2={y} stroke={palette.sensor.strokeBackground} />
      <SvgText
        x={from - 6}
        y={y + 4}
        fontSize={fontSize.caption}
        textAnchor="end"
        fill={palette.textSubTitle}
      >
        {text}
      </SvgText>
    </>
  );
}

/** Values over time. A tap on a dot tells its value. */
export function LineChart(props: LineChartProps) {
  const { points, axis, isAxisTurned, color, unit, height, isFromZero } = props;
  const { write = (value: number) => writeNumber(value, 1) } = props;
  const palette = useTheme();
  const styles = useStyles();
  // Browsers find a gradient by its name, also in a screen that is out of sight.
  const area = `area${useId().replace(/\W/g, '')}`;
  const [width, setWidth] = useState(0);
  const [selected, setSelected] = useState<ChartPoint>();

  const values = points.map(({ value }) => value);
  const least = Math.min(...values, ...(isFromZero ? [0] : []));
  const span = Math.max(...values) - least || 1;
  const bottom = height - (isAxisTurned ? BOTTOM_TURNED : BOTTOM);
  const levels = Array.from(
    { length: SEGMENTS + 1 },
    (_, step) => least + (span * step) / SEGMENTS,
  );
  const left = roomFor([...levels.map(write), unit.trim()]);
  const xOf = (at: number) => left + at * (width - left - RIGHT);
  const yOf = (value: number) => bottom - ((value - least) / span) * (bottom - TOP);
  const places = points.map(({ at, value }) => ({ x: xOf(at), y: yOf(value) }));
  const line = lineThrough(places);
  const first = places[0];
  const last = places.at(-1);
  // The points are new ones whenever the screen is drawn.
  const chosen = points.find(({ at, label }) => at === selected?.at && label === selected.label);

  const choose = (x: number, y: number) => {
    const distances = places.map((place) => Math.hypot(place.x - x, place.y - y));
    const nearest = Math.min(...distances);
    setSelected(nearest <= REACH ? points[distances.indexOf(nearest)] : undefined);
  };
  return (
    <View
      accessible
      role="img"
      aria-label={props['aria-label']}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onStartShouldSetResponder={() => true}
      onResponderRelease={({ nativeEvent }) => choose(nativeEvent.locationX, nativeEvent.locationY)}
      style={{ height }}
    >
      {width > 0 && first && last ? (
        <View style={styles.drawing}>
          <Svg width={width} height={height}>
            <LinearGradient id={area} x1="0" y1="0" x2="0" y2="1">
              <Stop offset="0" stopColor={color} stopOpacity={0.3} />
              <Stop offset="1" stopColor={color} stopOpacity={0.05} />
            </LinearGradient>
            <SvgText
              x={left - 6}
              y={11}
              fontSize={fontSize.caption}
              textAnchor="end"
              fill={palette.textSubTitle}
            >
              {unit.trim()}
            </SvgText>
            {levels.map((value) => (
              <ChartLevel
                key={value}
                y={yOf(value)}
                from={left}
                to={width - RIGHT}
                text={write(value)}
              />
            ))}
            <Path
              d={`${line}L${last.x} ${bottom}L${first.x} ${bottom}Z`}
              fill={`url(#${area})`}
              fillOpacity={0.8}
            />
            <Path d={line} stroke={color} strokeWidth={2} fill="none" />
            {places.map(({ x, y }) => (
              <Circle key={x} cx={x} cy={y} r={3} fill={color} />
            ))}
            {axis.map(({ at, text }) => {
              const x = xOf(at);
              return (
                <SvgText
                  key={at}
                  x={isAxisTurned ? x + 1 : x}
                  y={isAxisTurned ? bottom + 8 : bottom + 18}
                  fontSize={fontSize.caption}
                  textAnchor={isAxisTurned ? 'start' : 'middle'}
                  transform={isAxisTurned ? `rotate(90 ${x - 3} ${bottom + 8})` : undefined}
                  fill={palette.textSubTitle}
                >
                  {text}
                </SvgText>
              );
            })}
            {chosen ? (
              <>
                <Line
                  x1={xOf(chosen.at)}
                  x2={xOf(chosen.at)}
                  y1={yOf(chosen.value)}
                  y2={bottom}
                  stroke={color}
                />
                <Circle
                  cx={xOf(chosen.at)}
                  cy={yOf(chosen.value)}
                  r={6}
                  fill={palette.white}
                  stroke={color}
                  strokeWidth={2}
                />
                <Circle cx={xOf(chosen.at)} cy={yOf(chosen.value)} r={3} fill={color} />
              </>
            ) : null}
          </Svg>
          {chosen ? (
            <View
              aria-live="polite"
              style={[
                styles.bubble,
                {
                  backgroundColor: color,
                  left: Math.min(Math.max(xOf(chosen.at) - BUBBLE / 2, 0), width - BUBBLE),
                  bottom: height - yOf(chosen.value) + 12,
                },
              ]}
            >
              <TextView
                text={[chosen.label, `${write(chosen.value)}${unit}`].filter(Boolean).join('\n')}
                style={[styles.bubbleText, { color: textOn(color) }]}
              />
            </View>
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

const useStyles = makeStyles(() => ({
  drawing: { pointerEvents: 'none' },
  bubble: {
    position: 'absolute',
    width: BUBBLE,
    padding: space.xs,
    borderRadius: radius.s,
    alignItems: 'center',
  },
  bubbleText: { fontSize: fontSize.caption, fontWeight: fontWeight.bold, textAlign: 'center' },
}));
