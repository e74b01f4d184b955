import { inOrder } from './order';

test.each([
  [
    'a new favourite comes last, wherever it stands in the list',
    'c a',
    'a b c d',
    'a b c',
    'c a b',
  ],
  ['one that is given up leaves the others in their order', 'c a b', 'a b c', 'b c', 'c b'],
  ['one that is not offered stays', 'x a', 'a b', 'x a b', 'x a b'],
  ['none', 'a', 'a b', '', ''],
])('%s', (_, known, offered, chosen, expected) => {
  const list = (text: string) => text.split(' ').filter(Boolean);
  expect(inOrder(list(known), list(offered), new Set(list(chosen)))).toEqual(list(expected));
});
