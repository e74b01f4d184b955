import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { WebView } from 'react-native-webview';
import type { StreamPlayerComponent } from './types';

/** The address is put in by script, so that nothing in it can become a part of the page. */
const page = (address: string, isMuted: boolean) => `<body style="margin:0;background:#000">
<video autoplay playsinline style="width:100vw;height:100vh;object-fit:fill"></video><script>
const video = document.querySelector('video');
const tell = (event) => () => window.ReactNativeWebView.postMessage(event);
video.onplaying = tell('playing');
video.onended = video.onerror = tell('stopped');
video.muted = ${isMuted};
video.src = ${JSON.stringify(address).replaceAll('<', '\\u003c')};
</script></body>`;

/**
 * The phone's web view plays what comes over HTTP. This build has no player for RTSP: such a stream counts as
 * stopped.
 */
export const StreamPlayer: StreamPlayerComponent = (props) => {
  const { address, isMuted, onPlaying, onStopped, style } = props;
  const canPlay = /^https?:/i.test(address);
  const stopped = useEffectEvent(onStopped);
  useEffect(() => {
    if (!canPlay) stopped();
  }, [canPlay]);
  if (!canPlay) return <View style={style} />;
  return (
    <WebView
      source={{ html: page(address, isMuted) }}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      allowFileAccess={false}
      scrollEnabled={false}
      onMessage={({ nativeEvent }) => (nativeEvent.data === 'playing' ? onPlaying() : onStopped())}
      style={style}
    />
  );
};
