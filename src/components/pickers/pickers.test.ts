import { daysShown } from './month';
import { numbersOf, textOf } from './numbers';
import { conVertDataDayToWeek, setDataWeek } from './weekCodes';
import { entryAt, nearestTo, restOf, type WheelMotion } from './wheelMotion';

test('numbers up to, but without, the last', () => {
  const press = numbersOf({ min: 0.4, max: 60, stepData: 0.2 }).map((one) => textOf(one, true));
  expect([press.length, press[0], press[1], press.at(-1)]).toEqual([298, '0.4', '0.6', '59.8']);
  const hours = numbersOf({ max: 24 }).map((one) => textOf(one));
  expect([hours.length, hours[4], hours.at(-1)]).toEqual([24, '04', '23']);
  expect(numbersOf({ min: 5, max: 5 })).toEqual([]);
});

test.each<[string, number, number, string, string]>([
  ['begins on a Monday', 2024, 3, '1', '5'],
  ['31 days from a Saturday need six weeks', 2025, 2, '24', '6'],
  ['30 days from a Sunday too', 2024, 8, '26', '6'],
  ['four weeks exactly', 2027, 1, '1', '7'],
])('%s', (_, year, month, first, last) => {
  const days = daysShown(new Date(year, month, 15));
  expect([days[0]?.getDay(), days.length % 7]).toEqual([1, 0]);
  expect([String(days[0]?.getDate()), String(days.at(-1)?.getDate())]).toEqual([first, last]);
});

test('days of the week are shown from Monday and counted from Sunday', () => {
  const chosen = (codes?: unknown[]) => conVertDataDayToWeek(setDataWeek(codes));
  expect(chosen([1, '2', 9])).toEqual([2, 1]);
  expect(chosen([1, 4, 2])).toEqual([2, 4, 1]);
  expect(chosen()).toEqual([]);
});

describe('a wheel', () => {
  const hours: WheelMotion = { count: 24, isEndless: true, throwing: [25, 5] };
  const years: WheelMotion = { count: 80, isEndless: false, throwing: [4, 30] };
  test.each<[string, WheelMotion, number, number, number]>([
    ['thrown back over midnight', hours, 1, -3500 / 40, 22],
    ['thrown hard', hours, 0, 12000 / 40, 5],
    ['let go gently', hours, 7.4, 900 / 40, 7],
    ['thrown beyond its end', years, 70, 100, 79],
  ])('%s', (_, motion, position, speed, entry) => {
    expect(entryAt(restOf(position, speed, motion), motion)).toBe(entry);
  });
  test('turns the short way to an entry', () => {
    expect([nearestTo(1, 23, hours), nearestTo(23, 24, hours), nearestTo(5, 48, hours)]).toEqual([
      25, 23, 53,
    ]);
    expect(nearestTo(70, 3, years)).toBe(70);
  });
});
