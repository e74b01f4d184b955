import { appStore } from './store';
import { hearServerTime, houseNow, momentOf, serverNow } from './time';

const houseIn = (timezone?: string) =>
  jest.spyOn(appStore, 'getState').mockReturnValue({ house: { house: { timezone } } } as never);
const wall = (date: Date) => [date.getDate(), date.getHours(), date.getMinutes()];

beforeEach(() => jest.useFakeTimers({ now: Date.UTC(2025, 2, 3, 20, 51, 10) }));
afterEach(() => {
  hearServerTime(new Date().toUTCString());
  jest.useRealTimers();
});

test.each([
  ['GMT+07:00', [4, 3, 51]],
  ['GMT-05:00', [3, 15, 51]],
  ['GMT+05:45', [4, 2, 36]],
])('the clock at a house in %s', (zone, shown) => {
  houseIn(zone);
  expect(wall(houseNow())).toEqual(shown);
  expect(momentOf(houseNow())).toBe(serverNow());
});

test('a house without a zone is where the phone is', () => {
  houseIn();
  expect(houseNow()).toEqual(new Date());
});

test('whoever turns the clock of the phone turns none at the house', () => {
  houseIn('GMT+00:00');
  const now = new Date().toUTCString();
  jest.setSystemTime(Date.now() + 5 * 3_600_000);
  hearServerTime(now);
  expect(wall(houseNow())).toEqual([3, 20, 51]);
  hearServerTime('no date');
  expect(serverNow()).toBe(Date.parse(now));
});
