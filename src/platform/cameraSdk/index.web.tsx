import { openChannel } from '../radio';
import { MovingPicture } from '../radio/MovingPicture';
import { cameraSdkOver } from './steps';
import type { FailureReason } from './types';
import type { CameraVideoComponent } from './video';

interface SavedFile {
  name: string;
  /** an SVG picture */
  picture: string;
}

/** A phone puts it among its pictures, a browser among what it has loaded. */
function save({ name, picture }: SavedFile) {
  const link = document.createElement('a');
  link.download = name;
  link.href = URL.createObjectURL(new Blob([picture], { type: 'image/svg+xml' }));
  link.click();
  URL.revokeObjectURL(link.href);
}

export const cameraSdk = cameraSdkOver((call, on) =>
  openChannel('cameras', call, {
    close: on.close,
    event(news) {
      if (news.is === 'saved') {
        save(news);
        on.event({ is: 'done' });
      } else on.event(news);
    },
  }),
);

export const CameraVideo: CameraVideoComponent = ({ onPicture, onFail, style, ...wanted }) => (
  <MovingPicture
    wanted={wanted}
    onPicture={onPicture}
    onEnd={(reason = 'offline') => onFail(reason as FailureReason)}
    style={style}
  />
);
