import { View } from 'react-native';
import { WebView } from 'react-native-webview';
import type { SoundComponent } from './types';

/** A page that plays a sound. The URL is set by script, so that it cannot inject HTML into the page. */
const page = (uri: string) => `<audio autoplay></audio><script>
const audio = document.querySelector('audio');
audio.onerror = () => window.ReactNativeWebView.postMessage('failed');
audio.src = ${JSON.stringify(uri).replaceAll('<', '\\u003c')};
</script>`;

export const Sound: SoundComponent = ({ uri, onFail }) => (
  <View style={{ width: 0, height: 0, opacity: 0 }} aria-hidden>
    <WebView
      source={{ html: page(uri) }}
      mediaPlaybackRequiresUserAction={false}
      allowFileAccess={false}
      onMessage={onFail}
    />
  </View>
);
