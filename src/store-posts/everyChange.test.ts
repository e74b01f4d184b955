import { addJob } from '../app/outbox/outbox';
import { dataOf, listOf, testChanges } from '../testChanges';
import { articlesQuery, reportArticleShare } from './articles/requests';
import { addCodeEventStore, eventCodeQuery } from './events/requests';
import { claimOf } from './rewards/gifts';
import { postLinkShare, postsQuery, warrantyDevicesQuery } from './rewards/requests';

const posts = dataOf(
  () => postsQuery(''),
  ({ pages }) => pages.flat().map(({ id, is_shared, status }) => `${id} ${is_shared} ${status}`),
);
const devices = listOf(
  () => warrantyDevicesQuery,
  ({ name, post_share_pending }) => `${name} ${post_share_pending}`,
);
const warranty = {
  load() {
    posts.load();
    devices.load();
  },
  texts: () => [...posts.texts(), ...devices.texts()],
};
const extendWarranty = () => {
  const data_extra = claimOf('device_warranty_extension', devices.last().root_id);
  return postLinkShare({ id: 1, require_link_share: 0 }, { data_extra, link: '', list: '' });
};

const EVENT = 900;
const luckyDraw = dataOf(
  () => eventCodeQuery(EVENT),
  // The code itself is known once it has been loaded.
  ({ code, isPending }) => [code !== '' || !!isPending],
);

const articles = listOf(
  () => articlesQuery,
  ({ id, is_share }) => `${id} ${Number(is_share)}`,
);
const shareArticle = () =>
  addJob(reportArticleShare, { id: articles.last().id, name: 'Five lights' });

testChanges({
  'article/share': [articles, shareArticle],
  'Reward/addLinkSharePost': [warranty, extendWarranty],
  'event/add_code': [luckyDraw, () => addCodeEventStore(EVENT)],
});
