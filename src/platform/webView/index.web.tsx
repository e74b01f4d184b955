import { useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import type { WebViewComponent, WebViewProps } from './types';

export const WebView = (({
  address,
  html,
  isPlayer,
  onMessage,
  onLoad,
  title,
  style,
}: WebViewProps) => {
  const frame = useRef<HTMLIFrameElement>(null);
  const receive = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source === frame.current?.contentWindow && typeof data === 'string') onMessage?.(data);
  });
  useEffect(() => {
    window.addEventListener('message', receive);
    return () => window.removeEventListener('message', receive);
  }, []);
  return (
    <View style={[{ flex: 1 }, style]}>
      <iframe
        ref={frame}
        src={html === undefined ? address : undefined}
        srcDoc={html}
        title={title ?? address}
        onLoad={onLoad}
        allow={isPlayer ? 'autoplay; fullscreen' : undefined}
        style={{ flex: 1, width: '100%', border: 0 }}
      />
    </View>
  );
}) satisfies WebViewComponent;
