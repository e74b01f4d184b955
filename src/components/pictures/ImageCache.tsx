import { Image, type ImageErrorEventData, type ImageProps } from 'expo-image';
import { useEffect, useEffectEvent, useState } from 'react';
import { type ImageStyle, type StyleProp, StyleSheet, View } from 'react-native';
import type { SvgDrawing } from '../../app/drawing';
import { useTheme } from '../../app/theme/theme';
import { SingleSkeleton } from '../fetched/SingleSkeleton';

interface ImageCacheProps extends Pick<ImageProps, 'priority' | 'aria-label' | 'aria-hidden'> {
  /** a server's picture, or one of the app */
  url?: { uri?: string | null; headers?: Record<string, string> } | SvgDrawing | null;
  style?: StyleProp<ImageStyle>;
  resizeMode?: ImageProps['contentFit'];
  borderRadius?: number;
  /** a moving block stands in for the picture until it is there */
  showSkeleton?: boolean;
  /** lets what is shown first load first */
  lazy?: boolean;
  onLoadStart?: () => void;
  onLoadEnd?: () => void;
  onError?: (error: ImageErrorEventData) => void;
}

/** ms */
const LAZY = 100;

/** A server's picture, kept on the phone once it has been seen. */
export function ImageCache(props: ImageCacheProps) {
  const { url, style, resizeMode = 'cover', borderRadius = 0, showSkeleton, lazy } = props;
  const { onLoadStart, onLoadEnd, onError } = props;
  const palette = useTheme();
  const { uri: address, headers } = typeof url === 'function' ? {} : (url ?? {});
  // Addresses come from the depths of many records: one that is none shows as no picture.
  const uri = typeof address === 'string' && address ? address : undefined;
  /** the address whose turn has come, and how its loading ended */
  const [shown, setShown] = useState(lazy ? undefined : uri);
  const [result, setResult] = useState<{ uri?: string; isFailed: boolean }>();
  const start = useEffectEvent(() => onLoadStart?.());

  useEffect(() => {
    if (!uri) return;
    const show = () => {
      setShown(uri);
      start();
    };
    if (!lazy) return show();
    const timer = setTimeout(show, LAZY);
    return () => clearTimeout(timer);
  }, [uri, lazy]);

  const flat = StyleSheet.flatten(style) ?? {};
  if (typeof url === 'function') {
    const Drawing = url;
    return <Drawing width={flat.width as number} height={flat.height as number} style={style} />;
  }
  const isDone = !!uri && result?.uri === uri;
  const isFailed = isDone && result.isFailed;
  const ground = { borderRadius, backgroundColor: palette.imgTemplate };
  const end = (failed: boolean) => {
    setResult({ uri, isFailed: failed });
    onLoadEnd?.();
  };
  return (
    <View aria-hidden={props['aria-hidden']} style={[styles.frame, style]}>
      {uri && shown === uri && !isFailed ? (
        <Image
          priority={props.priority}
          aria-label={props['aria-label']}
          source={{ uri, headers }}
          contentFit={resizeMode}
          cachePolicy="memory-disk"
          recyclingKey={uri}
          tintColor={flat.tintColor as string}
          style={[StyleSheet.absoluteFill, { borderRadius }]}
          onLoad={() => end(false)}
          onError={(error) => {
            onError?.(error);
            end(true);
          }}
        />
      ) : null}
      {showSkeleton && !isDone ? (
        <View style={StyleSheet.absoluteFill}>
          <SingleSkeleton width="100%" height="100%" borderRadius={borderRadius} />
        </View>
      ) : null}
      {isFailed || (!uri && !showSkeleton) ? (
        <View style={[StyleSheet.absoluteFill, ground]} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } });
