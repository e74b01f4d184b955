import { approaches } from './movement';

test.each([
  ['opens', [0, 4], false, true],
  ['closes', [40, 36], false, false],
  ['has sent a single report, perhaps of an earlier movement', [40], false, false],
  ['moves, but doesn’t know its position', [255, 255], false, true],
  ['repeats its position on request', [0, 0], true, false],
])('a door that should open while it’s measured %s', (_, positions, isAsked, expected) => {
  const isProgress = approaches(100);
  const accepted = positions.map((pcn) => isProgress({ pcn }, isAsked));
  expect(accepted.at(-1)).toBe(expected);
});
