import { defaultWeek, freeSlot, slotsOf, withoutSlot, withSlot } from './AlarmWeek';

const evening = {
  start: { hour: 18, minute: 5 },
  end: { hour: 24, minute: 0 },
  days: [1, 7],
};
const everyDay = [1, 2, 3, 4, 5, 6, 7];

test('a camera watches day and night until it is told otherwise', () => {
  expect(slotsOf(defaultWeek())).toEqual([
    { slot: 0, start: { hour: 0, minute: 0 }, end: { hour: 23, minute: 59 }, days: everyDay },
  ]);
});

test('a span is written into every day and read back', () => {
  const week = withSlot(defaultWeek(), { ...evening, slot: 1 });
  expect(week.map((day) => day[1])).toEqual([
    '1 18:05:00-24:00:00',
    ...new Array(5).fill('0 18:05:00-24:00:00'),
    '1 18:05:00-24:00:00',
  ]);
  expect(slotsOf(week)[1]).toEqual({ ...evening, slot: 1 });
  expect(slotsOf(withoutSlot(week, 0))).toEqual([{ ...evening, slot: 1 }]);
});

test('new spans take the slots behind the first, as long as there are any', () => {
  let week = withoutSlot(defaultWeek(), 0);
  const taken: (number | undefined)[] = [];
  for (let round = 0; round < 6; round++) {
    const slot = freeSlot(week);
    taken.push(slot);
    if (slot !== undefined) week = withSlot(week, { ...evening, slot });
  }
  expect(taken).toEqual([1, 2, 3, 4, 5, undefined]);
});
