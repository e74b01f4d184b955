import { useEffect, useEffectEvent, useRef } from 'react';
import { Platform, type View } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import type Animated from 'react-native-reanimated';
import {
  measure,
  scrollTo,
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedScrollHandler,
  useDerivedValue,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { placesAfter, placesOf } from './dragOrder';

/** ms after which a finger that rests on an entry picks it up */
const HOLD = 200;
/** points from the upper and lower edge within which the list scrolls under a held entry */
const EDGE = 72;
/** points that it then scrolls with each frame, at the very edge */
const FASTEST = 12;

/** Cells of one size, in rows from the left. */
export interface Cells {
  numColumns: number;
  width: number;
  height: number;
}

/** Lets the person drag the cells of a grid in a scrolling list; `drop` is told the key and its new place. */
export function useDragging(
  keys: readonly string[],
  { numColumns, width, height }: Cells,
  drop: (key: string, place: number) => void,
) {
  const places = useSharedValue(placesOf(keys));
  const follow = useEffectEvent(() => {
    places.value = placesOf(keys);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another order is news
  useEffect(() => follow(), [keys.join()]);

  const list = useAnimatedRef<Animated.ScrollView>();
  const scroll = useSharedValue(0);
  const onScroll = useAnimatedScrollHandler((event) => {
    scroll.value = event.contentOffset.y;
  });
  /** key of the entry in the person's hand, or "" */
  const held = useSharedValue('');
  /** key of the entry that was moved last: it passes above the others */
  const raised = useSharedValue('');
  const start = useSharedValue({ x: 0, y: 0, scroll: 0, top: 0, bottom: 0 });
  const finger = useSharedValue({ x: 0, y: 0, onScreen: 0 });
  const x = useDerivedValue(() => start.value.x + finger.value.x);
  const count = keys.length;
  const lastRow = Math.max(Math.ceil(count / numColumns) - 1, 0);
  // Beyond the last row it would make the list longer, and that scroll on and on.
  const y = useDerivedValue(() => {
    const under = start.value.y + finger.value.y + scroll.value - start.value.scroll;
    return Math.min(Math.max(under, 0), lastRow * height);
  });

  useAnimatedReaction(
    () => {
      if (!held.value) return -1;
      const column = Math.min(Math.max(Math.round(x.value / width), 0), numColumns - 1);
      return Math.min(Math.round(y.value / height) * numColumns + column, count - 1);
    },
    (place, before) => {
      if (place >= 0 && place !== before)
        places.value = placesAfter(places.value, held.value, place);
    },
  );
  // Each step changes the offset and so leads to the next one, until the end is reached.
  useAnimatedReaction(
    () => {
      if (!held.value) return 0;
      const above = Math.max(0, start.value.top + EDGE - finger.value.onScreen);
      const below = Math.max(0, finger.value.onScreen - start.value.bottom + EDGE);
      const step = (Math.min(below, EDGE) - Math.min(above, EDGE)) * (FASTEST / EDGE);
      return step && scroll.value + step;
    },
    (offset) => {
      if (offset) scrollTo(list, 0, Math.max(0, offset), false);
    },
  );

  const pan = Gesture.Pan()
    .activateAfterLongPress(HOLD)
    .onStart((event) => {
      const column = Math.floor(event.x / width);
      const row = Math.floor(event.y / height);
      const frame = measure(list);
      for (const key in places.value) {
        if (places.value[key] !== row * numColumns + column) continue;
        start.value = {
          x: column * width,
          y: row * height,
          scroll: scroll.value,
          top: frame?.pageY ?? 0,
          bottom: frame ? frame.pageY + frame.height : Number.MAX_VALUE,
        };
        finger.value = { x: 0, y: 0, onScreen: event.absoluteY };
        held.value = key;
        raised.value = key;
      }
    })
    .onUpdate(({ translationX, translationY, absoluteY }) => {
      finger.value = { x: translationX, y: translationY, onScreen: absoluteY };
    })
    .onFinalize(() => {
      if (!held.value) return;
      scheduleOnRN(drop, held.value, places.value[held.value] ?? -1);
      held.value = '';
    });

  const grid = useRef<View>(null);
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    const element = grid.current as unknown as HTMLElement;
    // A browser would scroll under the finger and take the entry out of the person's hand.
    const keep = (event: TouchEvent) => {
      if (held.value) event.preventDefault();
    };
    element.addEventListener('touchmove', keep, { passive: false });
    return () => element.removeEventListener('touchmove', keep);
  }, [held]);

  return { list, onScroll, grid, pan, hand: { places, held, raised, x, y } };
}

/** What the cells follow. */
export type Hand = ReturnType<typeof useDragging>['hand'];
