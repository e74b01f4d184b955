import { useEffect, useRef, useState } from 'react';
import { flashMessageShowError, ToastJS } from '../../app/flash';
import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import type { VideoPlayerHandle } from '../../platform/videoPlayer/types';
import { addListVideoByTag, likeVideoByTag, setCountComment } from '../../store/videos';
import { ReelFrame } from '../parts/ReelFrame';
import { ReelPager } from '../parts/ReelPager';
import { ItemReelScreen } from '../reel/ItemReelScreen';
import { getListVideoByTags } from '../requests';

const { dispatch, getState } = appStore;

/** Reads the videos of a tag on from its second page; what the list below the viewer holds already is skipped. */
function useFurtherVideos(tag: string) {
  const [isLoading, setLoading] = useState(false);
  const isBusy = useRef(false);
  const isAtEnd = useRef(false);
  const next = useRef(2);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const readOn = async () => {
    const before = getState().store.listVideoByTag.length;
    // The pager asks again only when its list has grown.
    while (!isAtEnd.current && getState().store.listVideoByTag.length === before) {
      const { data } = await getListVideoByTags(tag, next.current, currentUser()?.id ?? '');
      // The list may be that of another tag by now.
      if (!isOpen.current) return;
      next.current += 1;
      isAtEnd.current = !data?.length;
      if (data?.length) {
        dispatch(setCountComment(data));
        dispatch(addListVideoByTag(data));
      }
    }
    if (isAtEnd.current) ToastJS.show(translate('videos.end'));
  };
  const onReachedList = async () => {
    if (isBusy.current || isAtEnd.current) return;
    isBusy.current = true;
    setLoading(true);
    await readOn().catch(flashMessageShowError);
    isBusy.current = false;
    setLoading(false);
  };
  return { isLoading, onReachedList };
}

/** The server has taken a like, or its end. */
const countLike = (id: Id, isLike: boolean) => dispatch(likeVideoByTag(id, isLike));

interface FullScreenVideoViewerProps {
  route: {
    params: {
      /** place in the list of the store */
      initialIndex?: number;
      tag: string;
    };
  };
}

/** The videos of one tag, one after the other. */
export function FullScreenVideoViewer({ route: { params } }: FullScreenVideoViewerProps) {
  const { initialIndex = 0, tag } = params;
  const videos = useAppSelector((state) => state.store.listVideoByTag);
  const height = useAppSelector((state) => state.store.itemReelTagHeight);
  const [current, setCurrent] = useState(initialIndex);
  const players = useRef(new Map<string, VideoPlayerHandle>());
  const { isLoading, onReachedList } = useFurtherVideos(tag);

  const rest = (index: number) => {
    // Who goes back wants to see it again.
    if (index < current) players.current.get(String(videos[index]?.id))?.seek(0);
    setCurrent(index);
  };
  return (
    <ReelFrame activeVideoId={videos[current]?.id} isReadingOn={isLoading} knownHeight={height}>
      {(page) =>
        page.height ? (
          <ReelPager
            videos={videos}
            height={page.height}
            current={current}
            onRest={rest}
            onEnd={onReachedList}
            renderPage={(video, index) => (
              <ItemReelScreen
                {...page}
                item={video}
                index={index}
                videos={videos}
                videoRefs={players}
                handleLikeVideoTag={countLike}
                // The list in the store counts it.
                onShare={() => {}}
              />
            )}
          />
        ) : null
      }
    </ReelFrame>
  );
}
