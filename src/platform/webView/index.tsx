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
    // Addresses outside this list would be opened at once, so a page could start any app: none may.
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
