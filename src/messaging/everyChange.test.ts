import { FlagGlobal } from '../app/flags';
import { addJob } from '../app/outbox/outbox';
import { encryptUserId } from '../app/server/bearerToken';
import { currentUser } from '../app/session';
import { dataOf, listOf, testChanges } from '../testChanges';
import { historyQuery } from './chat/history';
import { sendMessage } from './chat/sending';
import { ignoreReadNotify, noticesQuery, readOneNotify } from './notices/notices';

const notices = listOf(
  () => noticesQuery,
  ({ title, is_read, is_ignore }) => `${title} ${is_read} ${is_ignore}`,
);
const unread = () => notices.all().find(({ is_read }) => Number(is_read) === 0)?.id ?? '';

const messages = dataOf(
  () => historyQuery('shop'),
  ({ pages }) => pages.flat().flatMap(({ isOwn, text }) => (isOwn ? [text] : [])),
);
const ask = () => addJob(sendMessage, { chat: 'shop', text: 'Can it be dimmed?', images: [] });

testChanges(
  {
    'message/add': [messages, ask],
    'Notify/readOne': [notices, () => readOneNotify(unread())],
    'Notify/ignoreRead': [notices, () => ignoreReadNotify(notices.last().id)],
  },
  () => {
    FlagGlobal.bearerToken = encryptUserId(currentUser()?.id ?? '');
  },
);
