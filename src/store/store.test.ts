import { RequestClient } from '../app/server/RequestClient';
import * as session from '../app/session';
import { appStore } from '../app/store';
import { install } from '../install';
import { addToCart, deleteProductInCart, getCart, renewPrices } from './cart';
import { store } from './feature';
import { pictureHeaders } from './parts/ImageFast';
import { buyNow, handleCheckProductStatus } from './product/toCart';
import type { CartLine, StoreProduct, StoreVoucher } from './records';
import { getDataHomeStore } from './requests';
import { actionAddToCart, refreshCartAfterSaveSuccess, setDataCart } from './slices/cart';
import { addNoteToList } from './slices/orders';
import { addToListVoucherTemp } from './slices/vouchers';

beforeAll(() => install([store]));
const user = jest.spyOn(session, 'currentUser');
beforeEach(() => void user.mockReturnValue({ id: 1, token_id: 't' }));
const state = () => appStore.getState().store;

const line = (code: string, num = 1): CartLine => ({
  codeSelect: { code, name_code: '', price: '2', price_sale: '1' },
  num,
  isSelect: true,
  product: { id: 1, name_products: 'Lamp' },
  agency: { id: 0 },
});

test('the cart has one line a variant, without those that were ordered', () => {
  appStore.dispatch(setDataCart([]));
  for (const one of [line('A', 2), line('B'), line('A')]) appStore.dispatch(actionAddToCart(one));
  expect(state().cart).toEqual([line('A', 3), line('B')]);
  appStore.dispatch(refreshCartAfterSaveSuccess(['A', 'C']));
  expect(state().cart).toEqual([line('B')]);
});

test('a second tap puts a voucher back, and one alone pays for the shipping', () => {
  const voucher = (id: number, discount_type: string) => ({ id, discount_type }) as StoreVoucher;
  const ids = () => state().listVoucherSelectTemp.map(({ id }) => id);
  for (const one of [
    voucher(1, 'order'),
    voucher(2, 'freeship'),
    voucher(3, 'freeship_percent'),
    voucher(1, 'order'),
  ])
    appStore.dispatch(addToListVoucherTemp(one));
  expect(ids()).toEqual([3]);
});

test('a note to a shop keeps the wish for an installation', () => {
  appStore.dispatch(addNoteToList({ id: 4, setup: true }));
  appStore.dispatch(addNoteToList({ id: 4, note: 'Ring twice' }));
  expect(state().listNote[4]).toEqual({ note: 'Ring twice', setup: true });
});

test('one damaged line of the cart hides no other, and nothing is free because its price is gone', async () => {
  const priceless = JSON.stringify({ ...line('B'), codeSelect: { code: 'B' } });
  const item = (data_detail: string) => ({ quantity: '4', data_detail });
  jest.spyOn(RequestClient, 'post').mockResolvedValue({
    data: [
      ...['{', '', '{}', 'null', '{"codeSelect":{}}', priceless],
      JSON.stringify(line('A')),
    ].map(item),
  } as never);
  await getCart(1);
  expect(state().cart).toEqual([line('A', 4)]);
});

test('the cart tells what its goods cost now, also when the server sends the old price again', async () => {
  const item = { quantity: '1', data_detail: JSON.stringify(line('A')) };
  jest.spyOn(RequestClient, 'post').mockResolvedValue({ data: [item] } as never);
  const now = { ...line('A').codeSelect, price_sale: '5' };
  const get = jest.spyOn(RequestClient, 'get');
  get.mockResolvedValue({ data: { id: 1, product_code: [now] } } as never);
  appStore.dispatch(setDataCart([line('A')]));
  const renewed = { ...line('A'), codeSelect: now, priceBefore: '1' };
  expect(await renewPrices()).toEqual([renewed]);
  await getCart(1);
  expect(await renewPrices()).toEqual([]);
  get.mockRejectedValue('offline');
  expect(await renewPrices()).toEqual([]);
  expect(state().cart).toEqual([renewed]);
});

test('who buys now pays for what the sheet says, and for nothing else', async () => {
  const items = ['A', 'B'].map((code) => ({
    ...{ quantity: '2', data_detail: JSON.stringify(line(code)) },
  }));
  const post = jest.spyOn(RequestClient, 'post').mockResolvedValue({ data: items } as never);
  const product: StoreProduct = { id: 1, name_products: 'Lamp', agency_id: 0 };
  appStore.dispatch(setDataCart(null as never));
  await buyNow(product, line('A').codeSelect, 2);
  await buyNow(product, line('A').codeSelect, 3);
  const chosen = () =>
    state().cart?.flatMap(({ codeSelect, num, isSelect }) =>
      isSelect ? [codeSelect.code, num] : [],
    );
  expect(chosen()).toEqual(['A', 3]);
  await buyNow(product, line('C').codeSelect, 1);
  expect(chosen()).toEqual(['C', 1]);
  const told = post.mock.calls.map(([url, { product_code, quantity }]) => [
    ...[url.split('/').at(-1), product_code, quantity],
  ]);
  expect(told.slice(-3)).toEqual([
    ['update_quantity', 'A', 2],
    ['update_quantity', 'A', 3],
    ['add', 'C', 1],
  ]);
});

test('a cart that is loaded anew chooses nothing that the person has left for later', async () => {
  const items = ['A', 'B'].map((code) => ({
    ...{ quantity: '1', data_detail: JSON.stringify(line(code)) },
  }));
  jest.spyOn(RequestClient, 'post').mockResolvedValue({ data: items } as never);
  appStore.dispatch(setDataCart([line('A'), { ...line('B'), isSelect: false }]));
  await getCart(1);
  expect(state().cart?.map(({ isSelect }) => isSelect)).toEqual([true, false]);
});

test('what is put into the cart while it loads stays there; the cart of somebody else does not come', async () => {
  const item = { quantity: '1', data_detail: JSON.stringify(line('A')) };
  const post = jest.spyOn(RequestClient, 'post').mockResolvedValue({ data: [item] } as never);
  appStore.dispatch(setDataCart([line('OLD')]));
  const loading = getCart(1);
  appStore.dispatch(actionAddToCart(line('B', 2)));
  await loading;
  expect(state().cart).toEqual([line('A'), line('B', 2)]);
  post.mockResolvedValue({ data: [] } as never);
  const late = getCart(1);
  user.mockReturnValue({ id: 2, token_id: 'u' });
  await late;
  expect(state().cart).toHaveLength(2);
});

test('what the server was not told to take out does not come back into the cart', async () => {
  const post = jest.spyOn(RequestClient, 'post');
  const ofServer = { data: [{ quantity: '1', data_detail: JSON.stringify(line('A')) }] } as never;
  post.mockRejectedValueOnce('offline');
  await deleteProductInCart(1, 'A', 'order_success');
  post
    .mockClear()
    .mockResolvedValueOnce(ofServer)
    .mockResolvedValue({ status: true } as never);
  await getCart(1);
  expect(state().cart).toEqual([]);
  expect(post.mock.calls[1]?.[1]).toEqual({
    ...{ user_id: 1, product_code: 'A', from: 'order_success' },
  });
  // The server has heard of it: the next one is a new one.
  post.mockResolvedValueOnce(ofServer);
  await getCart(1);
  expect(state().cart).toEqual([line('A')]);
});

test('a cart that comes while the server still takes something out does not bring it back', async () => {
  let answer = (_: unknown) => {};
  const post = jest.spyOn(RequestClient, 'post').mockClear();
  post.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }) as never,
  );
  const removing = deleteProductInCart(1, 'A', 'order_success');
  post.mockResolvedValueOnce({
    data: [{ quantity: '1', data_detail: JSON.stringify(line('A')) }],
  } as never);
  await getCart(1);
  expect(state().cart).toEqual([]);
  expect(post).toHaveBeenCalledTimes(2);
  answer({ status: true });
  await removing;
  expect(state().cartLeftovers).toEqual({});
});

test('what is bought again stays in the cart, though the server could not take out the one before', async () => {
  const post = jest.spyOn(RequestClient, 'post').mockClear();
  post.mockRejectedValueOnce('offline').mockRejectedValueOnce('offline');
  await deleteProductInCart(1, 'A', 'order_success');
  post.mockResolvedValue({ status: true } as never);
  await addToCart({
    ...{ user_id: 1, product_id: 1, product_code: 'A' },
    ...{ quantity: 2, data_detail: '' },
  });
  expect(state().cartLeftovers).toEqual({});
  // Not added to the one before.
  expect(post.mock.calls.at(-1)?.[1]).toEqual({ user_id: 1, product_code: 'A', quantity: 2 });
});

test('a refresh that fails leaves the front page as it was', async () => {
  const get = jest.spyOn(RequestClient, 'get');
  get.mockRejectedValueOnce(new Error('offline'));
  await expect(getDataHomeStore()).rejects.toThrow('offline');
  expect(state()).toMatchObject({ isData: 2, categorys: null, productSuggests: null });
  const suggest = { id: 'suggest', name_category: '', products: [{ id: 3 }] };
  const lamps = { id: 1, name_category: 'Lamps' };
  get.mockResolvedValueOnce({ data: { categorys: [suggest, lamps] } } as never);
  await getDataHomeStore();
  get.mockRejectedValueOnce(new Error('offline'));
  await expect(getDataHomeStore()).rejects.toThrow('offline');
  expect(state()).toMatchObject({
    isData: 1,
    categorys: [lamps],
    productSuggests: [{ id: 3 }],
  });
});

test.each<[StoreProduct['sale_status'], boolean]>([
  [undefined, true],
  [null as never, true],
  [1, true],
  ['2', false],
  [3, false],
  ['4', false],
  ['9', false],
])('a product whose state is %p can be bought: %p', (sale_status, canBuy) => {
  const product_code = [line('A').codeSelect];
  expect(handleCheckProductStatus({ id: 1, sale_status, product_code })).toBe(canBuy);
  expect(handleCheckProductStatus({ id: 1, sale_status, product_code: [] })).toBe(false);
});

test.each([
  ['https://store.sovelan.example/a.png', true],
  ['http://store.sovelan.example/a.png', false],
  ['https://notsovelan.example/a.png', false],
  ['https://store.sovelan.example@elsewhere.example/a.png', false],
  ['https://elsewhere.example/?sovelan.example', false],
])('%s is asked for with the key of the store: %p', (address, hasKey) => {
  expect(!!pictureHeaders(address)).toBe(hasKey);
});
