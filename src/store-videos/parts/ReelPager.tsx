import { type ReactElement, type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import {
  FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  type ScrollViewProps,
  StyleSheet,
} from 'react-native';
import { isIos } from '../../app/helpers/phone';
import type { StoreVideo } from '../records';

export interface ReelPagerHandle {
  scrollTo: (index: number, animated: boolean) => void;
}

interface ReelPagerProps extends Pick<ScrollViewProps, 'refreshControl'> {
  ref?: Ref<ReelPagerHandle>;
  videos: readonly StoreVideo[];
  /** of a page, in points */
  height: number;
  /** the page that shows, by which a pager that was covered finds its place again */
  current: number;
  /** A page has come to rest, which can be the one that rested there before. */
  onRest: (index: number) => void;
  /** The last page is near. */
  onEnd: () => void;
  renderPage: (video: StoreVideo, index: number) => ReactElement;
}

/** ms without a word of the browser after which a page stands still */
const REST = 120;

// A throw turns one page, however fast it is. iOS knows pages by itself.
const paging = isIos
  ? { pagingEnabled: true }
  : { snapToAlignment: 'start' as const, disableIntervalMomentum: true };

/** Videos above each other, one to a page. */
export function ReelPager({ ref, ...props }: ReelPagerProps) {
  const { videos, height, current, onRest, onEnd, renderPage, refreshControl } = props;
  const list = useRef<FlatList<StoreVideo>>(null);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  const scrollTo = (index: number, animated: boolean) =>
    list.current?.scrollToOffset({ offset: index * height, animated });
  useImperativeHandle(ref, () => ({ scrollTo }));

  const settle = (offset: number) => {
    const index = Math.round(offset / height);
    if (videos[index]) onRest(index);
  };
  // Browsers tell of each step, and not of the last one.
  const onStep = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    clearTimeout(resting.current);
    // Pages under another screen have no height, and stand at the beginning.
    if (!nativeEvent.layoutMeasurement.height) return;
    const { y } = nativeEvent.contentOffset;
    resting.current = setTimeout(() => settle(y), REST);
  };
  useEffect(() => () => clearTimeout(resting.current), []);

  const isWeb = Platform.OS === 'web';
  return (
    <FlatList
      ref={list}
      data={videos}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item, index }) => renderPage(item, index)}
      getItemLayout={(_, index) => ({ length: height, offset: index * height, index })}
      initialScrollIndex={current || undefined}
      {...(isWeb ? { pagingEnabled: true } : paging)}
      snapToInterval={isIos || isWeb ? undefined : height}
      decelerationRate="fast"
      showsVerticalScrollIndicator={false}
      bounces={!!refreshControl}
      overScrollMode="never"
      refreshControl={refreshControl}
      onLayout={() => isWeb && scrollTo(current, false)}
      onMomentumScrollEnd={({ nativeEvent }) => settle(nativeEvent.contentOffset.y)}
      // A page that the finger itself has put into its place gets no momentum.
      onScrollEndDrag={({ nativeEvent }) => {
        const { y } = nativeEvent.contentOffset;
        if (!isWeb && Math.abs(y - Math.round(y / height) * height) < 1) settle(y);
      }}
      onScroll={isWeb ? onStep : undefined}
      scrollEventThrottle={16}
      onEndReached={onEnd}
      onEndReachedThreshold={0.5}
      initialNumToRender={3}
      maxToRenderPerBatch={3}
      windowSize={5}
      removeClippedSubviews={!isWeb}
      style={styles.list}
    />
  );
}

const styles = StyleSheet.create({ list: { flex: 1, backgroundColor: '#000000' } });
