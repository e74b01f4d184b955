import { axisLevels } from './LineChart';

test.each([
  [0, 10.53, [0, 2.5, 5, 7.5, 10, 12.5]],
  [0, 3, [0, 1, 2, 3]],
  [21.2, 23.8, [21, 22, 23, 24]],
  [-0.15, 0.1, [-0.15, -0.1, -0.05, 0, 0.05, 0.1]],
  [5, 5, [5, 5.2]],
  [0, 0, [0, 0.2]],
])('the axis for %d to %d has round steps', (least, most, levels) =>
  expect(axisLevels(least, most)).toEqual(levels),
);
