import { axisLevels, withoutOverlaps } from './LineChart';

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

test.each([
  [
    'hours',
    24,
    ['0:00', '3:00', '6:00', '9:00', '12:00', '15:00', '18:00', '21:00'],
    '0:00 6:00 12:00 18:00',
  ],
  [
    '31 days',
    31,
    ['01/12', '07/12', '13/12', '19/12', '25/12', '31/12'],
    '01/12 07/12 13/12 19/12 25/12 31/12',
  ],
  [
    '26 days',
    26,
    ['01/12', '07/12', '13/12', '19/12', '25/12', '26/12'],
    '01/12 07/12 13/12 19/12 26/12',
  ],
])('the labels of %s fit below a narrow chart', (_, count, texts, shown) => {
  const placeOf = (text: string) =>
    count === 24 ? Number.parseInt(text, 10) : Number.parseInt(text, 10) - 1;
  const axis = texts.map((text) => ({ at: placeOf(text) / (count - 1), text }));
  expect(
    withoutOverlaps(axis, (at) => at * 262)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(shown);
});
