import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { translate } from '../app/texts/translate';
import { duration, fontSize, fontWeight, radius, space } from '../app/theme/tokens';
import { BarButton } from './BarButton';
import { ImageCache } from './ImageCache';
import { Layer } from './Layer';
import { TextView } from './TextView';

interface ModalViewerImageProps {
  isShow: boolean;
  setIsShow: (isShow: boolean) => void;
  listImage?: readonly { url: string }[] | null;
  /** the picture that shows first */
  index?: number;
  /** what the close button does in place of hiding the viewer */
  onClose?: (list: [], position: 0, isShow: false) => void;
}

/** Pictures on the whole screen, to swipe through and to look at closely. */
export function ModalViewerImage(props: ModalViewerImageProps) {
  const { isShow, setIsShow, listImage, index = 0, onClose } = props;
  const { top } = useSafeAreaInsets();
  const hide = () => setIsShow(false);
  const close = () => (onClose ? onClose([], 0, false) : hide());
  return (
    <Layer isVisible={isShow} onClose={hide} label={translate('viewer.title')} veil="#101412">
      {() => (
        <View style={[styles.frame, { paddingTop: top }]}>
          {listImage?.length ? <Pages list={listImage} first={index} /> : null}
          <View style={[styles.close, { top }]}>
            <BarButton
              icon="close"
              iconSize={30}
              color="#FFFFFF"
              label={translate('close')}
              onPress={close}
            />
          </View>
        </View>
      )}
    </Layer>
  );
}

function Pages({ list, first }: { list: readonly { url: string }[]; first: number }) {
  const { width } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const [current, setCurrent] = useState(first);
  const [isNear, setNear] = useState(false);
  const pages = useRef<ScrollView>(null);
  return (
    <>
      <ScrollView
        ref={pages}
        horizontal
        pagingEnabled
        // A picture that is looked at closely moves itself.
        scrollEnabled={!isNear}
        showsHorizontalScrollIndicator={false}
        // Browsers know no first offset.
        onContentSizeChange={() => pages.current?.scrollTo({ x: first * width, animated: false })}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => setCurrent(Math.round(nativeEvent.contentOffset.x / width))}
      >
        {list.map(({ url }, place) => (
          <Picture
            // biome-ignore lint/suspicious/noArrayIndexKey: a picture is its place in the row
            key={place}
            url={url}
            label={translate('viewer.picture', { num: place + 1, count: list.length })}
            isCurrent={place === current}
            onNear={setNear}
          />
        ))}
      </ScrollView>
      {list.length > 1 ? (
        <TextView
          text={`${current + 1} / ${list.length}`}
          aria-hidden
          style={[styles.count, { bottom: bottom + space.l }]}
        />
      ) : null}
    </>
  );
}

/** times its size */
const CLOSE_UP = 2.5;
const CLOSEST = 5;

interface PictureProps {
  url: string;
  label: string;
  isCurrent: boolean;
  onNear: (isNear: boolean) => void;
}

/** Two fingers or two taps bring it nearer; then a finger moves it. */
function Picture({ url, label, isCurrent, onNear }: PictureProps) {
  const { width, height } = useWindowDimensions();
  const [isNear, setNear] = useState(false);
  const scale = useSharedValue(1);
  const startScale = useSharedValue(1);
  const place = { x: useSharedValue(0), y: useSharedValue(0) };
  const start = { x: useSharedValue(0), y: useSharedValue(0) };

  const tellNear = (next: boolean) => {
    setNear(next);
    onNear(next);
  };
  const settle = (next: number) => {
    'worklet';
    const motion = { duration: duration.normal };
    scale.value = withTiming(next, motion);
    // No part of the screen stays empty beside it.
    const keep = (value: number, side: number) => {
      const most = (side * (next - 1)) / 2;
      return Math.min(Math.max(value, -most), most);
    };
    place.x.value = withTiming(keep(place.x.value, width), motion);
    place.y.value = withTiming(keep(place.y.value, height), motion);
    scheduleOnRN(tellNear, next > 1);
  };

  const pinch = Gesture.Pinch()
    .onStart(() => {
      startScale.value = scale.value;
    })
    .onUpdate((event) => {
      scale.value = Math.min(startScale.value * event.scale, CLOSEST);
    })
    .onEnd(() => settle(Math.max(1, scale.value)));
  const pan = Gesture.Pan()
    .enabled(isNear)
    .onStart(() => {
      start.x.value = place.x.value;
      start.y.value = place.y.value;
    })
    .onUpdate(({ translationX, translationY }) => {
      place.x.value = start.x.value + translationX;
      place.y.value = start.y.value + translationY;
    })
    .onEnd(() => settle(scale.value));
  const tapTwice = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd(() => settle(scale.value > 1 ? 1 : CLOSE_UP));

  const look = useAnimatedStyle(() => ({
    transform: [
      { translateX: place.x.value },
      { translateY: place.y.value },
      { scale: scale.value },
    ],
  }));
  return (
    <GestureDetector
      gesture={Gesture.Race(tapTwice, Gesture.Simultaneous(pinch, pan))}
      touchAction={isNear ? 'none' : 'pan-x'}
    >
      <Animated.View
        aria-hidden={!isCurrent}
        style={[{ width, height }, isCurrent && styles.onTop, look]}
      >
        <ImageCache
          url={{ uri: url }}
          aria-label={label}
          resizeMode="contain"
          style={styles.picture}
        />
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  onTop: { zIndex: 1 },
  picture: { flex: 1 },
  close: { position: 'absolute', right: space.s },
  count: {
    position: 'absolute',
    alignSelf: 'center',
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    overflow: 'hidden',
    borderRadius: radius.round,
    fontSize: fontSize.small,
    fontWeight: fontWeight.bold,
    color: '#FFFFFF',
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
  },
});
