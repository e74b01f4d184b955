import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewComponent, WebViewProps } from './types';

export const WebView = (({
  address,
  referrer,
  isPlayer,
  title,
  style,
  ...events
}: WebViewProps) => (
  <NativeWebView
    source={{ uri: address, headers: referrer ? { Referer: referrer } : undefined }}
    // URLs outside this list would open without a check, so a page could start any app. It includes all, so that
    // `onShouldStartLoadWithRequest` is always called.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={({ url }) => /^(https?|about|data|blob):/i.test(url)}
    allowsFullscreenVideo={isPlayer}
    allowsInlineMediaPlayback={isPlayer}
    mediaPlaybackRequiresUserAction={!isPlayer}
    onMessage={({ nativeEvent }) => events.onMessage?.(nativeEvent.data)}
    onLoad={events.onLoad}
    onError={events.onError}
    onHttpError={events.onError}
    accessibilityLabel={title}
    style={style}
  />
)) satisfies WebViewComponent;
