import { renderHook } from '@testing-library/react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { appStore } from '../../app/store';
import { type Shown, testChanges, wait } from '../../testChanges';
import { server } from '../../testServer';
import type { StoreVideoComment } from '../records';
import { setDataCommentOfVideo } from '../slice';
import { useComments } from './comments/useComments';

const VIDEO = 2;
const shown = () => appStore.getState().storeVideos.comments[VIDEO]?.comments ?? [];
/** The open list of comments. */
let list: ReturnType<typeof useComments>;
const comments: Shown = {
  load() {
    const { result } = renderHook(() => useComments({ videoId: VIDEO }), { wrapper: DataProvider });
    list = result.current;
  },
  texts: () => shown().map(({ content }) => content),
};

/** The list itself shows why a comment could not be sent. */
async function write(text: string) {
  if (!(await list.handleAddComment(text))) server.complaints.push('Not sent');
}
const QUESTION = 'Is it loud?';
const question = () => shown().find(({ content }) => content === QUESTION) as StoreVideoComment;

testChanges(
  {
    'video/add_comment': [comments, () => write('Lovely!')],
    'video/delete_comment': [comments, () => list.handleDeleteComment(question())],
  },
  async () => {
    appStore.dispatch(setDataCommentOfVideo({ id: VIDEO, list: [] }));
    comments.load();
    await wait();
    await write(QUESTION);
  },
);
