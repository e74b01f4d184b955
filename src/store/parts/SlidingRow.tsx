import { Children, type ReactNode, useDeferredValue, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { space } from '../../app/theme/tokens';

interface SlidingRowProps {
  /** the width of an entry */
  slot: number;
  /** how many entries there are, also beyond those in the row */
  count: number;
  children: ReactNode;
}

/** ms that the end of a row rests before the row goes back to its beginning */
const REST = 5000;
/** so many entries show at the end */
const AT_END = 3;

/** so many show before somebody slides the row */
const AT_FIRST = 3;

/** Entries side by side. Those out of sight are drawn when the page stands. */
export function SlidingRow({ slot, count, children }: SlidingRowProps) {
  const row = useRef<ScrollView>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const entries = Children.toArray(children);
  const drawn = useDeferredValue(entries, entries.slice(0, AT_FIRST));
  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.row}
      onScrollBeginDrag={() => clearTimeout(timer.current)}
      onMomentumScrollEnd={({ nativeEvent }) => {
        clearTimeout(timer.current);
        const first = Math.round(nativeEvent.contentOffset.x / slot);
        if (first > 0 && first >= count - AT_END)
          timer.current = setTimeout(() => row.current?.scrollTo({ x: 0 }), REST);
      }}
    >
      {drawn}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ row: { paddingHorizontal: space.m } });
