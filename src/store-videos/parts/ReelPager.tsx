import {
  type ReactElement,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
} from 'react';
import {
  FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  type ScrollViewProps,
  StyleSheet,
  View,
} from 'react-native';
import { isIos } from '../../app/helpers/phone';
import type { Id } from '../../app/records';
import { useIsConnected } from '../../app/useIsConnected';
import { StatusBarTranslucentView } from '../../components/pages/StatusBarTranslucentView';
import type { StoreVideo } from '../../store/videoRecords';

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
  /** The last page is near, or as many pages away as `ahead` tells. */
  onEnd: () => void;
  ahead?: number;
  renderPage: (video: StoreVideo, index: number) => ReactElement;
}

const isWeb = Platform.OS === 'web';
/** ms without a word of the browser after which a page stands still */
const REST = 120;

// A throw turns one page, however fast it is. iOS knows pages by itself.
const paging = isIos
  ? { pagingEnabled: true }
  : { snapToAlignment: 'start' as const, disableIntervalMomentum: true };

/** Videos above each other, one to a page. */
export function ReelPager({ ref, ...props }: ReelPagerProps) {
  const { videos, height, current, onRest, onEnd, ahead = 0, renderPage, refreshControl } = props;
  const list = useRef<FlatList<StoreVideo>>(null);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** the video with which the pager opened, then the one to which the person has come himself */
  const rested = useRef<Id>(videos[current]?.id);
  const scrollTo = (index: number, animated: boolean) =>
    list.current?.scrollToOffset({ offset: index * height, animated });
  useImperativeHandle(ref, () => ({ scrollTo }));

  const settle = (offset: number) => {
    const index = Math.round(offset / height);
    const video = videos[index];
    if (!video) return;
    rested.current = video.id;
    onRest(index);
    // What could not be loaded the first time is asked for again.
    if (index >= videos.length - 1 - ahead) onEnd();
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

  // Browsers follow the page in sight when others come in above it.
  const shown = videos[current]?.id;
  const keepPlace = useEffectEvent(() => {
    if (shown !== rested.current) scrollTo(current, false);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever another video is the current one
  useEffect(() => {
    if (isWeb) keepPlace();
  }, [shown]);
  // They also turn back to the page before when others come in while they turn to the last one.
  const isNearEnd = current >= videos.length - 1 - ahead;
  const readOn = useEffectEvent(onEnd);
  const isConnected = useIsConnected();
  useEffect(() => {
    if (isNearEnd && isConnected) readOn();
  }, [isNearEnd, isConnected]);

  return (
    <>
      <StatusBarTranslucentView />
      <FlatList
        ref={list}
        data={videos}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item, index }) => <View style={styles.page}>{renderPage(item, index)}</View>}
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
        onEndReached={isWeb ? undefined : onEnd}
        onEndReachedThreshold={ahead + 0.5}
        initialNumToRender={1}
        maxToRenderPerBatch={3}
        windowSize={5}
        removeClippedSubviews={!isWeb}
        style={styles.list}
      />
    </>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1, backgroundColor: '#000000' },
  // In browsers a quick flick would fly past the next page.
  page: isWeb ? ({ scrollSnapAlign: 'start', scrollSnapStop: 'always' } as object) : {},
});
