import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useStanding } from '../useParts';

export interface PagesHandle {
  scrollTo: (page: number, animated: boolean) => void;
}

interface PagesProps extends Pick<ScrollViewProps, 'keyboardShouldPersistTaps'> {
  ref: Ref<PagesHandle>;
  /** which one shows; `scrollTo` brings it into sight */
  current: number;
  pages: readonly ReactNode[];
  canSwipe?: boolean;
  /** The person has swiped to another one. */
  onSwipe: (page: number) => void;
}

/** ms without a word of the browser after which the pages stand still */
const REST = 120;

/** Pages as wide as the window, side by side. */
export function Pages({ ref, current, pages, canSwipe = false, onSwipe, ...props }: PagesProps) {
  const { width } = useWindowDimensions();
  const view = useRef<ScrollView>(null);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  // A later one would end the motion to another page.
  const [start] = useState({ x: current * width, y: 0 });
  const [first] = useState(current);
  const isStanding = useStanding();

  const scrollTo = (page: number, animated: boolean) =>
    view.current?.scrollTo({ x: page * width, animated });
  useImperativeHandle(ref, () => ({ scrollTo }));

  const settle = (offset: number) => {
    const page = Math.min(pages.length - 1, Math.max(0, Math.round(offset / width)));
    if (page !== current) onSwipe(page);
  };
  const onRest = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    settle(nativeEvent.contentOffset.x);
  // Browsers tell of each step, and not of the last one.
  const onStep = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    clearTimeout(resting.current);
    // Pages under another screen have no width, and stand at the beginning.
    if (!nativeEvent.layoutMeasurement.width) return;
    const { x } = nativeEvent.contentOffset;
    resting.current = setTimeout(() => settle(x), REST);
  };
  useEffect(() => () => clearTimeout(resting.current), []);

  return (
    <ScrollView
      {...props}
      ref={view}
      horizontal
      pagingEnabled
      scrollEnabled={canSwipe}
      showsHorizontalScrollIndicator={false}
      contentOffset={start}
      // Browsers know no offset to begin with, and a window that turns has pages of another width.
      onLayout={() => scrollTo(current, false)}
      onMomentumScrollEnd={onRest}
      onScroll={Platform.OS === 'web' && canSwipe ? onStep : undefined}
      scrollEventThrottle={16}
      style={styles.view}
    >
      {pages.map((page, index) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: a page is its place in the row
          key={index}
          aria-hidden={index !== current}
          style={[styles.page, { width }]}
        >
          {isStanding || index === first || index === current ? page : null}
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1 },
  // As high as the view: a long list inside draws only what is in sight.
  page: {
    height: '100%',
    // In browsers a quick flick would fly past the next page.
    ...(Platform.OS === 'web' &&
      ({ scrollSnapAlign: 'start', scrollSnapStop: 'always' } as object)),
  },
});
