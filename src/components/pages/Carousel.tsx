import {
  type ReactNode,
  startTransition,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  interpolate,
  type SharedValue,
  useAnimatedReaction,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { duration, fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { TextView } from '../TextView';
import { useIsInSight } from '../useIsInSight';

interface CarouselProps<T> {
  data: readonly T[];
  renderPage: (item: T) => ReactNode;
  /** tells entries apart: the one that shows stays when others come before it */
  keyOf?: (item: T) => string;
  height: number;
  /** points; narrow pages stand side by side, and the next one moves the row by one */
  pageWidth?: number;
  /** points between two pages */
  gap?: number;
  /** ms that a page shows before the next one comes by itself */
  interval?: number;
  /** ms that it takes to come */
  turn?: number;
  /** false where only the person turns the pages */
  isPlaying?: boolean;
  /** tells the number of the page in place of dots */
  isCounted?: boolean;
  /** which page shows, where something beside the carousel can choose one */
  page?: number;
  onPage?: (page: number) => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

const DOT = 6;
/** s by which a flick counts further than the finger went */
const MOMENTUM = 0.15;

/** How many pages an index lies behind the position, the short way round. */
function distance(index: number, position: number, count: number) {
  'worklet';
  const ahead = (((index - position) % count) + count) % count;
  return ahead > count / 2 ? ahead - count : ahead;
}

/** Pages side by side, of which one shows. After the last one comes the first. */
export function Carousel<T>(props: CarouselProps<T>) {
  const { data, renderPage, height, interval = 7000, turn = 750, isPlaying = true } = props;
  const { pageWidth, gap = space.s, keyOf } = props;
  const count = data.length;
  const isStill = useReducedMotion();
  const [width, setWidth] = useState(0);
  const [current, setCurrent] = useState(0);
  const [isHeld, setHeld] = useState(false);
  /** in pages; it grows beyond the last one */
  const position = useSharedValue(0);
  const start = useSharedValue(0);

  useEffect(() => {
    if (count > 1) return;
    position.value = 0;
  }, [count, position]);

  const goOn = () => {
    position.value = withTiming(Math.round(position.value) + 1, { duration: turn });
  };

  /** key of the page that shows */
  const shown = useRef<string>(undefined);
  const keys = keyOf ? data.map(keyOf).join('\n') : '';
  const follow = useEffectEvent(() => {
    const place = keyOf ? data.findIndex((item) => keyOf(item) === shown.current) : -1;
    if (place < 0 || place === current) return;
    position.value = place;
    setCurrent(place);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it follows a change of the entries
  useLayoutEffect(() => follow(), [keys]);
  useLayoutEffect(() => {
    shown.current = keys.split('\n')[current];
  }, [keys, current]);

  // They stay the same while the carousel turns.
  const pages = useMemo(() => data.map((item) => renderPage(item)), [data, renderPage]);

  /** from a page to the next one */
  const step = (pageWidth ?? width) + gap;
  const inSight = pageWidth ? Math.ceil(width / step) : 1;
  /** how many pages lie between the first one that shows and this one */
  const ahead = (index: number) => (index - current + count) % count;
  // Of a row of many, only those are there that show, or will next.
  const isNear = (index: number) =>
    !pageWidth || ahead(index) <= inSight + 1 || ahead(index) >= count - 2;

  const turned = (page: number) => {
    setCurrent(page);
    props.onPage?.(page);
  };
  const turnTo = useEffectEvent((page: number) => {
    if (page === current) return;
    const from = Math.round(position.value);
    position.value = withTiming(from + distance(page, from, count), { duration: duration.slow });
  });
  useEffect(() => {
    if (props.page !== undefined) turnTo(props.page);
  }, [props.page]);

  useAnimatedReaction(
    () => (count ? ((Math.round(position.value) % count) + count) % count : 0),
    (page, before) => {
      if (page !== before) scheduleOnRN(turned, page);
    },
    [count],
  );

  const pan = Gesture.Pan()
    .enabled(count > 1)
    .activeOffsetX([-10, 10])
    .failOffsetY([-10, 10])
    .onStart(() => {
      start.value = position.value;
      scheduleOnRN(setHeld, true);
    })
    .onUpdate(({ translationX }) => {
      position.value = start.value - translationX / step;
    })
    .onEnd(({ velocityX }) => {
      const aim = Math.round(position.value - (velocityX * MOMENTUM) / step);
      const from = Math.round(start.value);
      position.value = withTiming(Math.min(Math.max(aim, from - 1), from + 1), {
        duration: duration.slow,
      });
      scheduleOnRN(setHeld, false);
    });

  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View
        testID={props.testID}
        style={[styles.frame, { height }, props.style]}
        onLayout={({ nativeEvent }) => startTransition(() => setWidth(nativeEvent.layout.width))}
      >
        {width
          ? data.map((item, index) =>
              isNear(index) ? (
                <Page
                  key={keyOf?.(item) ?? index}
                  {...{ index, count, position, step }}
                  width={pageWidth ?? width}
                  isInSight={ahead(index) < inSight}
                >
                  {pages[index]}
                </Page>
              ) : null,
            )
          : null}
        {isPlaying && !isHeld && !isStill && count > 1 ? (
          <Turning interval={interval} onTurn={goOn} />
        ) : null}
        {count > 1 && props.isCounted ? (
          <TextView aria-hidden text={`${current + 1}/${count}`} style={styles.count} />
        ) : null}
        {count > 1 && !props.isCounted && !pageWidth ? (
          <View aria-hidden style={styles.dots}>
            {data.map((_, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: as above
              <Dot key={index} {...{ index, count, position }} />
            ))}
          </View>
        ) : null}
      </View>
    </GestureDetector>
  );
}

interface TurningProps {
  interval: number;
  onTurn: () => void;
}

/** Turns the pages while their screen shows; alone, so that they are not drawn anew when it comes or goes. */
function Turning({ interval, onTurn }: TurningProps) {
  const isInSight = useIsInSight();
  const next = useEffectEvent(onTurn);
  useEffect(() => {
    if (!isInSight) return;
    const timer = setInterval(() => next(), interval);
    return () => clearInterval(timer);
  }, [isInSight, interval]);
  return null;
}

interface Place {
  index: number;
  count: number;
  position: SharedValue<number>;
}

interface PageProps extends Place {
  step: number;
  width: number;
  isInSight: boolean;
  children: ReactNode;
}

function Page({ index, count, position, step, width, isInSight, children }: PageProps) {
  const place = useAnimatedStyle(() => ({
    transform: [{ translateX: distance(index, position.value, count) * step }],
  }));
  return (
    <Animated.View
      aria-hidden={!isInSight}
      importantForAccessibility={isInSight ? 'auto' : 'no-hide-descendants'}
      style={[styles.page, { width, pointerEvents: isInSight ? 'auto' : 'none' }, place]}
    >
      {children}
    </Animated.View>
  );
}

function Dot({ index, count, position }: Place) {
  const look = useAnimatedStyle(() => ({
    opacity: interpolate(Math.abs(distance(index, position.value, count)), [0, 1], [1, 0.4], {
      extrapolateRight: 'clamp',
    }),
  }));
  return <Animated.View style={[styles.dot, look]} />;
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', borderRadius: radius.xl },
  page: { position: 'absolute', height: '100%' },
  dots: {
    position: 'absolute',
    bottom: 6,
    alignSelf: 'center',
    flexDirection: 'row',
    gap: space.xs,
    pointerEvents: 'none',
  },
  count: {
    position: 'absolute',
    right: space.m,
    bottom: space.m,
    paddingHorizontal: space.s,
    paddingVertical: 2,
    overflow: 'hidden',
    borderRadius: radius.round,
    fontSize: fontSize.caption,
    fontWeight: fontWeight.bold,
    color: '#FFFFFF',
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
    pointerEvents: 'none',
  },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2, backgroundColor: '#FFFFFF' },
});
