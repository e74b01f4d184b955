import type { InfiniteData } from '@tanstack/react-query';
import { equalVal } from '../app/helpers/values';
import { currentUser } from '../app/session';
import { dataOf, type Shown, testChanges, wait } from '../testChanges';
import type { StoreVideo } from './records';
import {
  countShareVideo,
  feedQuery,
  likeVideoStore,
  taggedVideosQuery,
  UnlikeVideoStore,
} from './requests';

const textsOf = ({ pages }: InfiniteData<StoreVideo[]>) =>
  pages.flat().map(({ id, likes, is_like, shares }) => `${id} ${likes} ${is_like} ${shares}`);
const tagged = dataOf(() => taggedVideosQuery('#summer'), textsOf);
const feed = dataOf(() => feedQuery, textsOf);
const videos: Shown = {
  load() {
    tagged.load();
    feed.load();
  },
  texts: () => [...tagged.texts(), ...feed.texts()],
};
const userId = () => currentUser()?.id ?? '';
/** Videos with this tag. */
const [FAN, WALL_FAN] = [3, 7];
const fan = () =>
  tagged
    .current()
    ?.pages.flat()
    .find(({ id }) => equalVal(id, FAN)) as StoreVideo;

testChanges(
  {
    'video/like': [videos, () => likeVideoStore(userId(), FAN)],
    'video/unlike': [videos, () => UnlikeVideoStore(userId(), WALL_FAN)],
    'video/share': [videos, () => countShareVideo(userId(), fan())],
  },
  async () => {
    await likeVideoStore(userId(), WALL_FAN);
    await wait();
  },
);
