import { MovingPicture } from '../radio/MovingPicture';
import type { StreamPlayerComponent } from './types';

/** No browser plays RTSP: the cameras of the simulated house send their pictures. */
export const StreamPlayer: StreamPlayerComponent = ({
  address,
  isMuted,
  onPlaying,
  onStopped,
  style,
}) => (
  <MovingPicture
    key={address}
    wanted={{ address, isMute: isMuted }}
    onPicture={onPlaying}
    onEnd={() => onStopped()}
    style={style}
  />
);
