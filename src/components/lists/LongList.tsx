import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { memo, type Ref, type RefObject, useLayoutEffect, useMemo, useRef } from 'react';
import { type LayoutChangeEvent, Platform, StyleSheet, View, type ViewProps } from 'react-native';
import { useCovered } from '../pages/covered';
import { useGrowing } from '../useParts';

interface CellProps extends ViewProps {
  index: number;
  ref: RefObject<View | null>;
}

/**
 * The place of an entry. The word of how large it is comes late: by then another entry may stand here, or none, and the
 * library fails when it hears of one that has gone.
 */
function Cell({ index, ref, onLayout, ...props }: CellProps) {
  const shown = useRef<number>(undefined);
  useLayoutEffect(() => {
    shown.current = index;
    if (Platform.OS === 'web') keepReadingOrder(ref.current, index);
    return () => {
      shown.current = undefined;
    };
  }, [index, ref]);
  const tellSize = (event: LayoutChangeEvent) => {
    if (shown.current === index) onLayout?.(event);
  };
  return <View ref={ref} {...props} onLayout={tellSize} />;
}

/**
 * Entries take each other's place while the list scrolls. Without this, the Tab key and screen readers of
 * browsers would go through them in the order in which they were made.
 */
function keepReadingOrder(place: unknown, index: number) {
  const cell = place as HTMLElement | null;
  cell?.style.setProperty('reading-order', String(index));
  cell?.parentElement?.style.setProperty('reading-flow', 'source-order');
}

/**
 * The list does not follow the entries in sight when others come or go above them: screens fill while they load,
 * and the library fails when it looks for an entry that has gone.
 */
const stay = { disabled: true };

/** rows after which the screen is full: the library draws no more of the rest than comes into sight */
const SCREENFUL = 20;
const NONE: never[] = [];

export interface LongListProps<Item> extends FlashListProps<Item> {
  ref?: Ref<FlashListRef<Item>>;
  /** Whose entries they are: those of somebody else are drawn in parts again. */
  of?: unknown;
}

interface EntriesProps {
  all: LongListProps<unknown>;
  isStill: boolean;
}

/** Stands still while it says so, except that the entries of another owner make way at once. */
const Entries = memo(
  ({ all, isStill }: EntriesProps) => {
    const { of, data: entries, numColumns: step = 1 } = all;
    const data = useGrowing(entries ?? NONE, { step, enough: SCREENFUL * step, of });
    // The library measures all of its entries whenever it is drawn.
    return useMemo(() => {
      const { of: _, ...given } = all;
      const props = { maintainVisibleContentPosition: stay, ...given, data };
      if (entries?.length || isStill) props.ListEmptyComponent = undefined;
      // The end of what stands by now is not the end of the list.
      if (data.length < (entries?.length ?? 0)) props.onEndReached = undefined;
      // What stands in place of the entries has all of the height, and so its middle.
      if (data.length === 0)
        props.contentContainerStyle = StyleSheet.compose(given.contentContainerStyle, styles.empty);
      return <FlashList CellRendererComponent={Cell} {...props} />;
    }, [all, isStill, entries, data]);
  },
  (drawn, { all, isStill }) => isStill && drawn.all.of === all.of,
);

/**
 * A list of any length, of which only what is in sight is there. Its entries must not change in a transition, which may
 * be broken off: the library takes note of them while it draws.
 */
export function LongList<Item>(props: LongListProps<Item>) {
  // To measure takes longest where nobody sees them.
  const isStill = useCovered();
  return <Entries all={props as unknown as LongListProps<unknown>} isStill={isStill} />;
}

const styles = StyleSheet.create({ empty: { flexGrow: 1 } });
