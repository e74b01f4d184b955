import { productsOf } from '../../simulator/server/store';
import {
  addJob,
  appStore,
  buyNow,
  chosenGroups,
  currentUser,
  earlierOrders,
  getCart,
  loadNow,
  orderOf,
  ordersQuery,
  placeOrder,
  requireAccepted,
  type StoreProduct,
} from '../app';
import type { Changes, State } from './changes';
import { listOf } from './entries';

const [lamp] = productsOf('') as unknown as StoreProduct[];
const keyOf = (num: number) => `new order of ${num} × ${lamp?.name_products}`;
const known = () => listOf(ordersQuery);
/** Each order has another number of pieces. Those from before have less. */
const FIRST = 50;
const describe = (list: ReturnType<typeof known>): State => {
  const state: State = {};
  for (const { products } of list) {
    const num = (products ?? []).reduce((sum, one) => sum + Number(one.num), 0);
    const key = keyOf(num);
    if (num >= FIRST) state[key] = [state[key], '1'].filter(Boolean).join();
  }
  return state;
};

const to = {
  name: 'Lan',
  phone: '0912345678',
  address: '12 Hàng Bài',
  province_id: 1,
  province_name: 'Hà Nội',
  district_id: 102,
  district_name: 'Quận Hoàn Kiếm',
  ward_id: '1022',
  ward_name: 'Phường Hàng Bài',
};
let groups = 0;
async function order() {
  const { store } = appStore.getState();
  const [group] = chosenGroups(store);
  if (!group) throw new Error('The cart is empty');
  const user_id = currentUser()?.id ?? '';
  const placed = {
    order: orderOf(group, store, { user_id, to, group_key: String(++groups) }),
    shop: group.agency,
    total: group.totalMoney,
    popup_id: null,
    earlier: earlierOrders(known()),
  };
  requireAccepted(await addJob(placeOrder, placed));
}

export const shop: Changes = {
  title: 'orders',
  prepare: async () => {
    await getCart(currentUser()?.id ?? '');
    await loadNow(ordersQuery);
  },
  queries: () => [ordersQuery],
  shown: () => describe(known()),
  stored: async () => describe(await loadNow(ordersQuery)),
  uses: {
    'orders some lamps': {
      way: 'busy',
      tap(n) {
        const code = lamp?.product_code?.[0];
        if (!lamp || !code) return undefined;
        buyNow(lamp, code, FIRST + n);
        return { wish: { [keyOf(FIRST + n)]: '1' }, act: order };
      },
    },
  },
  others: {},
};
