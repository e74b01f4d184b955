import { listOf, testChanges } from '../testChanges';
import { ignoreReadNotify, noticesQuery, readOneNotify } from './notices/notices';

const notices = listOf(
  () => noticesQuery,
  ({ title, is_read, is_ignore }) => `${title} ${is_read} ${is_ignore}`,
);

const unread = () => notices.all().find(({ is_read }) => Number(is_read) === 0)?.id ?? '';

testChanges({
  'Notify/readOne': [notices, () => readOneNotify(unread())],
  'Notify/ignoreRead': [notices, () => ignoreReadNotify(notices.last().id)],
});
