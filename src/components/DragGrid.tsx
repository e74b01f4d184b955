import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  AccessibilityInfo,
  Platform,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  measure,
  type SharedValue,
  scrollTo,
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedStyle,
  useDerivedValue,
  useScrollOffset,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { translate } from '../app/texts/translate';
import { duration, radius, space } from '../app/theme/tokens';
import { movedTo, type Places, placesAfter, placesOf } from './dragOrder';
import { TextView } from './TextView';

export interface DragGridProps<T> {
  data: readonly T[];
  keyOf: (entry: T) => string | number;
  /** what a screen reader calls an entry */
  labelOf: (entry: T) => string;
  /** Draws an entry. Nothing in it can be pressed: it is there to be held. */
  renderItem: (entry: T, index: number) => ReactNode;
  /** buttons that lie above an entry and can be pressed */
  renderButtons?: (entry: T) => ReactNode;
  /** The person has moved an entry; the caller gives the new list back as `data`. */
  onSort: (data: T[]) => void;
  numColumns?: number;
  /** points, or what follows from the width of an entry */
  itemHeight: number | ((width: number) => number);
  /** points between two entries */
  gap?: number;
  /** scrolls with the entries */
  header?: ReactNode;
  contentContainerStyle?: StyleProp<ViewStyle>;
}

/** ms after which a finger that rests on an entry picks it up */
const HOLD = 200;
/** points from the upper and lower edge within which the list scrolls under a held entry */
const EDGE = 72;
/** points that it then scrolls with each frame, at the very edge */
const FASTEST = 12;

/**
 * A grid that is put in order by dragging. Keyboards move the focused entry with the arrow keys, screen
 * readers with the actions "move up" and "move down".
 */
export function DragGrid<T>(props: DragGridProps<T>) {
  const { data, labelOf, onSort, numColumns = 1, itemHeight, gap = space.s } = props;
  const [width, setWidth] = useState(0);
  const cellWidth = width / numColumns;
  const cellHeight =
    (typeof itemHeight === 'function' ? itemHeight(cellWidth - gap) : itemHeight) + gap;

  const keys = data.map((entry) => String(props.keyOf(entry)));
  const places = useSharedValue(placesOf(keys));
  const follow = useEffectEvent(() => {
    places.value = placesOf(keys);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another order is news
  useEffect(() => follow(), [keys.join()]);

  const list = useAnimatedRef<Animated.ScrollView>();
  const scroll = useScrollOffset(list);
  /** key of the entry in the person's hand, or "" */
  const held = useSharedValue('');
  const start = useSharedValue({ x: 0, y: 0, scroll: 0, top: 0, bottom: 0 });
  const finger = useSharedValue({ x: 0, y: 0, onScreen: 0 });
  const heldX = useDerivedValue(() => start.value.x + finger.value.x);
  const heldY = useDerivedValue(
    () => start.value.y + finger.value.y + scroll.value - start.value.scroll,
  );

  const count = data.length;
  useAnimatedReaction(
    () => {
      if (!held.value) return -1;
      const column = Math.round(heldX.value / cellWidth);
      const row = Math.max(0, Math.round(heldY.value / cellHeight));
      return Math.min(row * numColumns + Math.min(Math.max(column, 0), numColumns - 1), count - 1);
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
      const { top, bottom } = start.value;
      const above = Math.max(0, top + EDGE - finger.value.onScreen);
      const below = Math.max(0, finger.value.onScreen - bottom + EDGE);
      const step = (Math.min(below, EDGE) - Math.min(above, EDGE)) * (FASTEST / EDGE);
      return step && scroll.value + step;
    },
    (offset) => {
      if (offset) scrollTo(list, 0, Math.max(0, offset), false);
    },
  );

  const move = (from: number, to: number) => {
    const entry = data[from];
    const place = Math.min(Math.max(to, 0), count - 1);
    if (entry === undefined || place === from) return;
    onSort(movedTo(data, from, place));
    tell(translate('drag.place', { name: labelOf(entry), place: place + 1, count }));
  };
  const drop = (key: string, place: number) => move(keys.indexOf(key), place);

  const pan = Gesture.Pan()
    .activateAfterLongPress(HOLD)
    .onStart(({ x, y, absoluteY }) => {
      const place = Math.floor(y / cellHeight) * numColumns + Math.floor(x / cellWidth);
      const frame = measure(list);
      for (const key in places.value) {
        if (places.value[key] !== place) continue;
        start.value = {
          x: (place % numColumns) * cellWidth,
          y: Math.floor(place / numColumns) * cellHeight,
          scroll: scroll.value,
          top: frame?.pageY ?? 0,
          bottom: frame ? frame.pageY + frame.height : Number.MAX_VALUE,
        };
        finger.value = { x: 0, y: 0, onScreen: absoluteY };
        held.value = key;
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

  // Browsers cannot be told to speak: they read what changes in a text of its own.
  const [said, setSaid] = useState('');
  const tell = (text: string) => {
    AccessibilityInfo.announceForAccessibility(text);
    setSaid(text);
  };

  const steps: Record<string, number> = {
    ArrowLeft: -1,
    ArrowRight: 1,
    ArrowUp: -numColumns,
    ArrowDown: numColumns,
    Home: -count,
    End: count,
  };
  /** Only browsers know keys and a place in the tab order. */
  const keyboard = (index: number) => ({
    tabIndex: 0 as const,
    onKeyDown: (event: { key: string; preventDefault: () => void; currentTarget: unknown }) => {
      const by = steps[event.key];
      if (by === undefined) return;
      event.preventDefault();
      const element = event.currentTarget as HTMLElement;
      move(index, index + by);
      // At its new place in the page it has lost the focus.
      requestAnimationFrame(() => element.focus());
    },
  });

  return (
    <Animated.ScrollView ref={list} contentContainerStyle={props.contentContainerStyle}>
      {props.header}
      <GestureDetector gesture={pan} touchAction="pan-y">
        <View
          ref={grid}
          role="list"
          onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
          style={{ height: Math.ceil(count / numColumns) * cellHeight, margin: -gap / 2 }}
        >
          {width > 0 &&
            data.map((entry, index) => (
              <Cell
                key={keys[index]}
                id={keys[index] as string}
                {...{ places, held, heldX, heldY, numColumns, cellWidth, cellHeight }}
              >
                <View
                  {...keyboard(index)}
                  accessible
                  role="listitem"
                  aria-label={translate('drag.place', {
                    name: labelOf(entry),
                    place: index + 1,
                    count,
                  })}
                  accessibilityActions={[
                    { name: 'up', label: translate('drag.up') },
                    { name: 'down', label: translate('drag.down') },
                  ]}
                  onAccessibilityAction={({ nativeEvent }) =>
                    move(index, index + (nativeEvent.actionName === 'up' ? -1 : 1))
                  }
                  style={[styles.item, { margin: gap / 2 }]}
                >
                  <View aria-hidden style={styles.picture}>
                    {props.renderItem(entry, index)}
                  </View>
                </View>
                {props.renderButtons ? (
                  <View style={[styles.buttons, { margin: gap / 2 }]}>
                    {props.renderButtons(entry)}
                  </View>
                ) : null}
              </Cell>
            ))}
        </View>
      </GestureDetector>
      {Platform.OS === 'web' ? (
        <TextView text={said} aria-live="polite" style={styles.spoken} />
      ) : null}
    </Animated.ScrollView>
  );
}

interface CellProps {
  id: string;
  places: SharedValue<Places>;
  held: SharedValue<string>;
  heldX: SharedValue<number>;
  heldY: SharedValue<number>;
  numColumns: number;
  cellWidth: number;
  cellHeight: number;
  children: ReactNode;
}

/** Stands at its place, or follows the finger that holds it. */
function Cell(props: CellProps) {
  const { id, places, held, heldX, heldY, numColumns, cellWidth, cellHeight, children } = props;
  const motion = useAnimatedStyle(() => {
    const place = places.value[id] ?? 0;
    const isHeld = held.value === id;
    const to = (point: number) => withTiming(point, { duration: duration.normal });
    return {
      zIndex: isHeld ? 1 : 0,
      transform: [
        { translateX: isHeld ? heldX.value : to((place % numColumns) * cellWidth) },
        { translateY: isHeld ? heldY.value : to(Math.floor(place / numColumns) * cellHeight) },
        { scale: withTiming(isHeld ? 1.05 : 1, { duration: duration.fast }) },
      ],
    };
  });
  return (
    <Animated.View style={[styles.cell, { width: cellWidth, height: cellHeight }, motion]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  cell: { position: 'absolute', top: 0, left: 0 },
  item: { flex: 1, borderRadius: radius.l },
  picture: { flex: 1, pointerEvents: 'none' },
  buttons: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  spoken: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', opacity: 0 },
});
