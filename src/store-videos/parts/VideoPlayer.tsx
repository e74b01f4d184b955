import { type ReactNode, type Ref, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { useIsInFront } from '../../app/useIsInFront';
import { AppButton } from '../../components/buttons/AppButton';
import { TextView } from '../../components/TextView';
import { VideoPlayer as Player } from '../../platform/videoPlayer';
import type { VideoPlayerHandle } from '../../platform/videoPlayer/types';
import { ImageFast } from '../../store/parts/ImageFast';

interface VideoPlayerProps {
  ref?: Ref<VideoPlayerHandle>;
  /** of its stream, or of its file */
  address?: string;
  /** address of a picture that stands there until the video moves */
  still?: string;
  isPaused: boolean;
  isMuted?: boolean;
  /** lies on the picture, below what the player itself has to say */
  children?: ReactNode;
}

/** A video of the store, over and over, in all the room that there is. It rests while the app does. */
export function VideoPlayer(props: VideoPlayerProps) {
  const { ref, address, still, isPaused, isMuted, children } = props;
  const isInFront = useIsInFront();
  const [phase, setPhase] = useState<'loading' | 'playing' | 'failed'>(
    address ? 'loading' : 'failed',
  );
  return (
    <View style={styles.frame}>
      {address && phase !== 'failed' ? (
        <Player
          ref={ref}
          address={address}
          isPaused={isPaused || !isInFront}
          isMuted={isMuted}
          repeats
          onPlaying={() => setPhase('playing')}
          onFailed={() => setPhase('failed')}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
      {phase !== 'playing' && still ? (
        <ImageFast aria-hidden url={still} style={StyleSheet.absoluteFill} />
      ) : null}
      {phase === 'loading' && !isPaused ? <ActivityIndicator size="large" color="#FFFFFF" /> : null}
      {children}
      {phase === 'failed' ? (
        <View style={styles.failure}>
          <TextView text={translate('videos.cannotPlay')} style={styles.text} />
          {address ? (
            <AppButton text={translate('reload')} onPress={() => setPhase('loading')} />
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#000000' },
  failure: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.m,
    padding: space.xl,
    backgroundColor: '#000000A0',
  },
  text: { textAlign: 'center', color: '#FFFFFF' },
});
