import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewComponent, WebViewProps } from './types';

export const WebView = (({ address, onMessage, onLoad, onError, title, style }: WebViewProps) => (
  <NativeWebView
    source={{ uri: address }}
    onMessage={({ nativeEvent }) => onMessage?.(nativeEvent.data)}
    onLoad={onLoad}
    onError={onError}
    onHttpError={onError}
    accessibilityLabel={title}
    style={style}
  />
)) satisfies WebViewComponent;
