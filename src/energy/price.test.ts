import { priceOf } from './price';

test.each([
  ['3000', 3000],
  ['1.984', 1984],
  ['3,000', 3000],
  ['2103,5', 2103.5],
  ['2103.5', 2103.5],
  ['', 0],
  ['abc', Number.NaN],
])('a kWh for "%s" costs %d', (text, price) => {
  expect(priceOf(text)).toBe(price);
});
