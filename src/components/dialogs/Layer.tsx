import {
  type ReactNode,
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { Modal, Platform, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { FullWindowOverlay } from 'react-native-screens';
import type { FlashHostRef } from '../../app/flash';
import { isIos } from '../../app/helpers/phone';
import { duration } from '../../app/theme/tokens';
import { FlashMessageView } from '../notices/FlashMessageView';
import { Boundary } from '../pages/Boundary';
import { Shield } from '../pages/Shield';
import { StatusBarTranslucentView } from '../pages/StatusBarTranslucentView';
import { KeyboardRoom } from '../pages/WindowRoom';
import { coverScreens } from './covers';

interface LayerProps {
  isVisible: boolean;
  /** the back key, Escape, or a tap beside the content */
  onClose?: () => void;
  /** what a screen reader calls it */
  label?: string;
  /** colour of the veil over the screen below */
  veil: string;
  /** receives the layer's own banner host */
  fmLocalInstance?: FlashHostRef;
  onShown?: () => void;
  onHidden?: () => void;
  /** draws the content; it gets the progress from 0, hidden, to 1, shown */
  children: (progress: SharedValue<number>) => ReactNode;
}

/**
 * What lies above all screens: dialogs and sheets are built on it. The newest one is on top; focus stays
 * inside and returns when it closes. On iOS two modals cannot stand side by side, but overlays can.
 */
export function Layer(props: LayerProps) {
  const { isVisible, onClose, label, veil, fmLocalInstance, onShown, onHidden, children } = props;
  const [isMounted, setMounted] = useState(isVisible);
  const progress = useSharedValue(0);
  const ground = useRef<View>(null);
  const settled = useEffectEvent(() => {
    if (isVisible) onShown?.();
    else {
      setMounted(false);
      onHidden?.();
    }
  });

  useEffect(() => {
    if (!isVisible && !isMounted) return;
    setMounted(true);
    progress.value = withTiming(isVisible ? 1 : 0, { duration: duration.normal });
    const timer = setTimeout(() => settled(), duration.normal);
    return () => clearTimeout(timer);
  }, [isVisible, isMounted, progress]);

  useEffect(() => {
    if (isVisible) return coverScreens();
  }, [isVisible]);

  const veilStyle = useAnimatedStyle(() => ({ opacity: progress.value }));

  if (!isVisible && !isMounted) return null;

  const layer = (
    <GestureHandlerRootView style={styles.fill}>
      <StatusBarTranslucentView />
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: veil }, veilStyle]} />
      <KeyboardRoom>
        {/* No button: focus must not land on it. Keyboards and screen readers have their own way back. */}
        <View
          ref={ground}
          style={StyleSheet.absoluteFill}
          onStartShouldSetResponder={() => true}
          onResponderRelease={onClose}
          testID="veil"
        />
        <Boundary onBack={onClose}>
          <Content
            isVisible={isVisible}
            draw={() => children(progress)}
            onDrawn={() => takeFocus(ground.current)}
          />
        </Boundary>
      </KeyboardRoom>
      {isVisible ? (
        <>
          <Shield />
          <FlashMessageView refId={fmLocalInstance} />
        </>
      ) : (
        // A second tap while it leaves must not repeat a choice.
        <View style={StyleSheet.absoluteFill} />
      )}
    </GestureHandlerRootView>
  );
  if (isIos) {
    return (
      <FullWindowOverlay>
        <View style={styles.fill} onAccessibilityEscape={onClose}>
          {layer}
        </View>
      </FullWindowOverlay>
    );
  }
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
      aria-label={label}
    >
      {layer}
    </Modal>
  );
}

/** Browsers have put the focus on the layer while it was empty: it belongs on the first thing that takes it. */
function takeFocus(ground: unknown) {
  if (Platform.OS !== 'web') return;
  const layer = (ground as HTMLElement | null)?.parentElement;
  if (!layer || layer.contains(document.activeElement)) return;
  const first = ':is(button, input, textarea):enabled, [tabindex="0"]:not([aria-disabled="true"])';
  layer.querySelector<HTMLElement>(first)?.focus();
}

interface ContentProps {
  isVisible: boolean;
  draw: () => ReactNode;
  onDrawn: () => void;
}

/**
 * The veil answers the tap; what lies on it is drawn after it, in small pieces. Callers often empty what they show when
 * they close it: it leaves as it was.
 */
function Content({ isVisible, draw, onDrawn }: ContentProps) {
  const content = useRef<ReactNode>(null);
  const isDrawn = useDeferredValue(true, false);
  const drawn = useEffectEvent(onDrawn);
  useEffect(() => {
    if (isDrawn) drawn();
  }, [isDrawn]);
  if (isVisible && isDrawn) content.current = draw();
  return content.current;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
