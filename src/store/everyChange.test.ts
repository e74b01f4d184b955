import { equalVal } from '../app/helpers/values';
import { currentUser } from '../app/session';
import { dataOf, listOf, testChanges } from '../testChanges';
import {
  addRateProduct,
  ordersQuery,
  sendMarkAsReadNotifyStore,
  storeNoticesQuery,
  unreadNoticesQuery,
} from './requests';

/** A delivered order of the demo user. */
const ORDER = 7005;
const orders = listOf(
  () => ordersQuery,
  ({ id, products }) => `${id} ${products?.map(({ rating_status }) => rating_status)}`,
);
const codeToRate = () =>
  orders.all().find(({ id }) => equalVal(id, ORDER))?.products?.[0]?.product_id ?? '';
const rate = () =>
  addRateProduct({
    user_id: currentUser()?.id ?? '',
    order_id: ORDER,
    product_code: codeToRate(),
    content: 'Bright',
    rate: 5,
    images: '[]',
  });

const notices = dataOf(
  () => storeNoticesQuery,
  ({ pages }) => pages.flat().map(({ title, isread }) => `${title} ${isread}`),
);
const unread = dataOf(
  () => unreadNoticesQuery,
  (count) => [count],
);
const allNotices = {
  load() {
    notices.load();
    unread.load();
  },
  texts: () => [...notices.texts(), ...unread.texts()],
};
const firstUnread = () =>
  notices
    .current()
    ?.pages.flat()
    .find(({ isread }) => equalVal(isread, 0))?.id ?? '';

testChanges({
  'review/add': [orders, rate],
  'notice/mark_read': [allNotices, () => sendMarkAsReadNotifyStore(firstUnread())],
});
