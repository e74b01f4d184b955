import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect, useImperativeHandle, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { fills, type Size } from './fit';
import type { VideoPlayerComponent, VideoPlayerProps } from './types';

export const VideoPlayer = ((props: VideoPlayerProps) => {
  const { ref, address, isPaused, isMuted = false, repeats = false, style } = props;
  const { onPlaying, onFailed } = props;
  const player = useVideoPlayer(address);
  const [picture, setPicture] = useState<Size>();
  const [frame, setFrame] = useState<Size>();
  useImperativeHandle(ref, () => ({
    seek(seconds) {
      player.currentTime = seconds;
    },
  }));
  useEffect(() => {
    player.muted = isMuted;
    player.loop = repeats;
  }, [player, isMuted, repeats]);
  useEffect(() => {
    if (isPaused) player.pause();
    else player.play();
  }, [player, isPaused]);
  useEventListener(player, 'playingChange', ({ isPlaying }) => {
    if (isPlaying) onPlaying?.();
  });
  useEventListener(player, 'statusChange', ({ status }) => {
    if (status === 'error') onFailed?.();
  });
  useEventListener(player, 'videoTrackChange', ({ videoTrack }) => setPicture(videoTrack?.size));
  return (
    <View
      onLayout={({ nativeEvent }: LayoutChangeEvent) => setFrame(nativeEvent.layout)}
      style={style}
    >
      <VideoView
        player={player}
        nativeControls={false}
        // Texture views can overlap, as videos do while the user swipes.
        surfaceType="textureView"
        contentFit={picture && frame && fills(picture, frame) ? 'cover' : 'contain'}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}) satisfies VideoPlayerComponent;
