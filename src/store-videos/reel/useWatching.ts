import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { setIndexFirstVideo } from '../../store/slices/videos';
import type { StoreVideo } from '../../store/videoRecords';
import { countViewVideo, sendListVideoSkip } from '../requests';

/** What is told when the video at `index` begins: all from `first` on when some were passed over. */
export function videosToReport(
  index: number,
  first: number,
  videos: readonly StoreVideo[],
): readonly Id[] {
  if (index <= first) return [];
  return videos.slice(index - first > 1 ? first : index, index + 1).map(({ id }) => id);
}

/** Tells which videos the person has come to. */
function reportSkipped(index: number, videos: readonly StoreVideo[]) {
  const ids = videosToReport(index, appStore.getState().store.indexFirstVideo, videos);
  if (!ids.length) return;
  appStore.dispatch(setIndexFirstVideo(index));
  sendListVideoSkip(currentUser()?.id ?? '', ids).catch(flashMessageShowError);
}

interface Watching {
  video: StoreVideo;
  index: number;
  videos: readonly StoreVideo[];
  /** tells which videos were passed over, too */
  checkSkipVideo?: boolean;
  /** it is the one that the person looks at */
  isActive: boolean;
  isPlaying: boolean;
  /** videos on which he has commented since they began */
  commented?: RefObject<Set<string>>;
}

/** Counts how long a video is watched, and tells the server when it makes room for another one. */
export function useWatching(props: Watching) {
  const { isActive, isPlaying } = props;
  /** ms */
  const watched = useRef(0);
  const isLikedNow = useRef(false);

  const startCounting = useEffectEvent(() => {
    if (props.checkSkipVideo) reportSkipped(props.index, props.videos);
  });
  const handleSendStatistics = useEffectEvent(() => {
    const { id } = props.video;
    const view = {
      ...{ user_id: currentUser()?.id ?? '', video_id: id },
      is_like: isLikedNow.current,
      is_comment: !!props.commented?.current.delete(String(id)),
      watch_time: Math.floor(watched.current / 1000),
    };
    watched.current = 0;
    isLikedNow.current = false;
    // Nobody but the shop misses it.
    if (view.watch_time || view.is_like || view.is_comment) countViewVideo(view).catch(() => {});
  });

  // The end of the counting comes before the report.
  useEffect(() => {
    if (!isPlaying) return;
    startCounting();
    const startedAt = Date.now();
    return () => {
      watched.current += Date.now() - startedAt;
    };
  }, [isPlaying]);
  useEffect(() => {
    if (isActive) return () => handleSendStatistics();
  }, [isActive]);

  return {
    noteLike: () => {
      isLikedNow.current = true;
    },
  };
}
