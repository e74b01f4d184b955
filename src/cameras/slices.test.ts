import type { DeviceRecord } from '../app/records';
import { inOrder } from './slices';

const cameras = (...ids: string[]) => ids.map((id) => ({ id }) as DeviceRecord);
const idsOf = (list: readonly DeviceRecord[]) => list.map(({ id }) => id).join('');

test.each([
  ['the order that was made', 'ABC', 'CAB', 'CAB'],
  ['without those that are gone, new ones last', 'BCDE', 'CAB', 'CBDE'],
  ['as the rooms have them, before any order was made', 'BA', '', 'BA'],
])('cameras stand in %s', (_, known, order, expected) => {
  expect(idsOf(inOrder(cameras(...known), cameras(...order)))).toBe(expected);
});
