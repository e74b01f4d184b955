import { WebView } from 'react-native-webview';
import type { GrowingPageComponent, GrowingPageProps } from './types';

/** Sends the height of the body when the page is there and whenever it changes: pictures, fonts, a rotation. */
const MEASURE = `(() => {
  let sent = 0;
  const send = () => {
    const height = Math.ceil(document.body.scrollHeight);
    if (Math.abs(height - sent) <= 2 || height >= 50000) return;
    sent = height;
    window.ReactNativeWebView.postMessage(String(height));
  };
  new ResizeObserver(send).observe(document.body);
  window.addEventListener('load', send);
  send();
})(); true;`;

export const GrowingPage = (({
  html,
  address,
  onHeight,
  onLink,
  title,
  style,
}: GrowingPageProps) => (
  <WebView
    source={html === undefined ? { uri: address ?? 'about:blank' } : { html }}
    injectedJavaScript={MEASURE}
    onMessage={({ nativeEvent }) => onHeight(Number(nativeEvent.data))}
    // Addresses outside this list would be opened at once, whatever their scheme: all are asked for below.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
      // iOS asks for embedded frames too, and for the page itself.
      isTopFrame === false || url === 'about:blank' || url === address || onLink(url)
    }
    setSupportMultipleWindows={false}
    allowFileAccess={false}
    scrollEnabled={false}
    showsVerticalScrollIndicator={false}
    accessibilityLabel={title}
    // Fully opaque, Android draws tall pages wrongly while a screen moves.
    style={[{ backgroundColor: 'transparent', opacity: 0.99 }, style]}
  />
)) satisfies GrowingPageComponent;
