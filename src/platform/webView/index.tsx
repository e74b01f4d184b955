import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewComponent, WebViewProps } from './types';

export const WebView = (({ address, onMessage, onLoad, onError, title, style }: WebViewProps) => (
  <NativeWebView
    source={{ uri: address }}
    // Addresses outside this list would be opened at once, so a page could start any app: none may.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={({ url }) => /^(https?|about|data|blob):/i.test(url)}
    onMessage={({ nativeEvent }) => onMessage?.(nativeEvent.data)}
    onLoad={onLoad}
    onError={onError}
    onHttpError={onError}
    accessibilityLabel={title}
    style={style}
  />
)) satisfies WebViewComponent;
