import { currentUser } from '../app/session';
import { dataOf, testChanges, wait } from '../testChanges';
import { likeVideoStore, taggedVideosQuery, UnlikeVideoStore } from './requests';

const videos = dataOf(
  () => taggedVideosQuery('#summer'),
  ({ pages }) => pages.flat().map(({ id, likes, is_like }) => `${id} ${likes} ${is_like}`),
);
const userId = () => currentUser()?.id ?? '';
/** Videos with this tag. */
const [FAN, WALL_FAN] = [3, 7];

testChanges(
  {
    'video/like': [videos, () => likeVideoStore(userId(), FAN)],
    'video/unlike': [videos, () => UnlikeVideoStore(userId(), WALL_FAN)],
  },
  async () => {
    await likeVideoStore(userId(), WALL_FAN);
    await wait();
  },
);
