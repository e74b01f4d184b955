import { install } from '../../install';
import { storePosts } from '../feature';
import type { RewardPost } from '../records';
import { claimOf, giftsOf, isDone, isWaiting, picturesOfPost } from './gifts';

beforeAll(() => install([storePosts]));

const post = (given: Partial<RewardPost>): RewardPost => ({
  ...{ id: 1, title: '', start_date: '', end_date: '' },
  ...given,
});

test('a post offers the gifts that this app knows, in its own order', () => {
  const data_extra =
    '{"sdoor_award_limit_share":2,"constructor":5,"later":1,"device_warranty_extension":"1"}';
  expect(giftsOf(post({ data_extra })).map(({ id, name }) => [id, name])).toEqual([
    ['sdoor_award_limit_share', expect.stringContaining('2')],
    ['device_warranty_extension', expect.stringContaining('1')],
  ]);
});

test('a post without readable gifts or pictures has none', () => {
  for (const text of [null, '', '{', 'null', '3'])
    expect([giftsOf(post({ data_extra: text })), picturesOfPost(post({ imgs: text }))]).toEqual([
      [],
      [],
    ]);
});

test.each<[string, Partial<RewardPost>, boolean, boolean]>([
  ['never shared', { is_shared: 0, status: null }, false, false],
  ['claimed', { is_shared: '1', status: '0' }, true, true],
  ['approved', { is_shared: 1, status: 1 }, true, false],
  ['refused', { is_shared: 1, status: 2 }, false, false],
  ['waiting, but shared by nobody', { is_shared: 0, status: 0 }, false, true],
])('%s', (_, fields, done, waiting) => {
  expect([isDone(post(fields)), isWaiting(post(fields))]).toEqual([done, waiting]);
});

test('a claim names the device only where the gift is for one', () => {
  expect(JSON.parse(claimOf('a', 'sw-1'))).toEqual({ type_gift: 'a', root_id: 'sw-1' });
  expect(JSON.parse(claimOf('a'))).toEqual({ type_gift: 'a' });
});
