import { app } from '../../app/feature';
import { setI18nConfig } from '../../app/texts/translate';
import { install } from '../../install';
import {
  LIFETIME_CYCLIC_RIVOLOCK as CYCLIC,
  LIFETIME_INTERVAL_RIVOLOCK as INTERVAL,
  LIFETIME_PERMANENT_RIVOLOCK as PERMANENT,
} from '../constants';
import { locks } from '../feature';
import {
  type CredentialForm,
  emptyForm,
  makersPasswordRules,
  makersRules,
  readForm,
  sayWeek,
} from '../parts/form';
import { type PassageMode, readPassageMode, tellPassageMode, wrongIn } from '../parts/passageMode';
import {
  formatTimeRange,
  limitText,
  type Period,
  periodOf,
  timesOf,
  weekText,
} from '../parts/period';

install([app, locks]);
setI18nConfig('en');
const now = new Date(2025, 4, 14, 9, 30);
beforeEach(() => jest.useFakeTimers({ now }));

const form = (more: Partial<CredentialForm> = {}): CredentialForm => ({
  ...emptyForm(PERMANENT),
  ...{ name: 'Lan', digits: '012345', ...more },
});
const day = (date: number, hours = 0, minutes = 0) => new Date(2025, 4, date, hours, minutes);

test.each<[string, Partial<CredentialForm>, string]>([
  ['no name', { name: '  ' }, 'slock.rangeNamePswNoEmpty'],
  ['a long name', { name: 'x'.repeat(16) }, 'slock.rangeNamePswLimitEmpty'],
  ['five digits', { digits: '12345' }, 'slock.limitPswLength'],
  [
    'an end before its start',
    { lifetime: INTERVAL, start: day(15), end: day(14, 12) },
    'RIVOLock.timeStartBigTimeEnd',
  ],
  [
    'an end that has passed',
    { lifetime: INTERVAL, start: day(14), end: day(14, 9) },
    'RIVOLock.timeEndError',
  ],
  ['a start in the past', { lifetime: CYCLIC, start: day(13) }, 'RIVOLock.timeStatNeedThanNow'],
  [
    'days of the week that do not come',
    { lifetime: CYCLIC, end: day(18), days: [2] },
    'slock.noSuchDay',
  ],
  ['no day of the week', { lifetime: CYCLIC, days: [] }, 'RIVOLock.plsSelectDayOfWeek'],
  [
    'hours that end as they start',
    { lifetime: CYCLIC, dailyStart: 480, dailyEnd: 480 },
    'RIVOLock.hoursEndAfterHoursStart',
  ],
])('a form with %s', (_, more, error) =>
  expect(readForm(form(more), makersPasswordRules)).toBe(error),
);

/** What the lock is told, what the server keeps, and what the person reads of that. */
function travel(more: Partial<CredentialForm>) {
  const period = readForm(form(more), makersPasswordRules) as Period;
  const limit_time = limitText(timesOf(period));
  const kept = periodOf({ limit_time, unlock_type: String(period.lifetime) });
  return [timesOf(period), JSON.parse(limit_time).startTime, formatTimeRange(kept)];
}

test('a period is told in the lock’s words and read again from the server’s', () => {
  const [times, stored, text] = travel({});
  expect(times).toMatchObject({ startTime: '0/0/2000 0:0', endTime: '0/0/2000 0:0' });
  expect([stored, text]).toEqual(['0/0/200 0:0', 'No time limit']);

  expect(travel({ lifetime: INTERVAL, start: day(14, 12), end: day(16, 8) })).toEqual([
    { startTime: '14/05/2025 12:00', endTime: '16/05/2025 08:00', dow: [1, 1, 1, 1, 1, 1, 1] },
    '14/05/2025 12:00',
    '14/05/2025 12:00 – 16/05/2025 08:00',
  ]);
  // Monday and Sunday
  expect(travel({ lifetime: CYCLIC, end: day(31), days: [2, 1] })).toEqual([
    { startTime: '14/05/2025 08:00', endTime: '31/05/2025 18:00', dow: [1, 0, 0, 0, 0, 0, 1] },
    '14/05/2025 08:00',
    '08:00 – 18:00 14/05/2025 – 31/05/2025',
  ]);
});

test('somebody who comes every week is let in on this day of the week, for a year', () => {
  // a Wednesday
  const week = emptyForm(CYCLIC);
  expect(sayWeek(week)).toBe('Opens the lock on Wed, 08:00 – 18:00, 14/05/2025 – 14/05/2026.');
  expect(readForm({ ...week, name: 'Lan' }, makersRules)).toMatchObject({
    dow: [0, 0, 1, 0, 0, 0, 0],
  });
  expect(sayWeek({ ...week, end: week.start, days: [2] })).toMatch(/^None of the chosen days/);
});

test('records of older apps are read, damaged ones say nothing', () => {
  const read = (limit_time: string) => periodOf({ limit_time, unlock_type: `${CYCLIC}` });
  const old = read('{"startTime":"5/1/2025 8:0","endTime":"5/2/2025 9:5","dow":["1",0,0,1]}');
  expect(formatTimeRange(old)).toBe('08:00 – 09:05 05/01/2025 – 05/02/2025');
  expect(old && weekText(old)).toBe('Mon, Thu');
  expect(['', 'null', '{"startTime":', '{"startTime":"soon"}'].map(read)).toEqual(
    Array(4).fill(undefined),
  );
});

test('passage mode is told in times of today, and read back', () => {
  const mode: PassageMode = { isOn: true, isAllDay: false, start: 510, end: 1020, days: [2, 3] };
  const dow = [1, 1, 0, 0, 0, 0, 0];
  const cases: [PassageMode, object | string][] = [
    [mode, { startTime: '14/05/2025 08:30', endTime: '14/05/2025 17:00', dow }],
    [
      { ...mode, isAllDay: true },
      { startTime: '00/00/2000 00:01', endTime: '00/00/2000 23:59', dow },
    ],
    [
      { ...mode, isOn: false },
      { startTime: '00/00/2000 00:00', endTime: '00/00/2000 00:00', dow },
    ],
  ];
  for (const [wanted, told] of cases) {
    expect(tellPassageMode(wanted)).toEqual(told);
    const { isOn, isAllDay, days } = readPassageMode(told as never);
    expect({ isOn, isAllDay: isOn && isAllDay, days }).toEqual({
      ...{ isOn: wanted.isOn, isAllDay: wanted.isOn && wanted.isAllDay, days: [2, 3] },
    });
  }
  expect(
    readPassageMode({ startTime: '14/05/2025 8:30', endTime: '14/05/2025 17:00' }),
  ).toMatchObject({ start: 510, end: 1020, isOn: true });
  expect(readPassageMode(undefined).isOn).toBe(false);
  expect(wrongIn({ ...mode, end: 510 })).toBe('RIVOLock.timeStartAfterTimeEnd');
  expect(wrongIn({ ...mode, days: [] })).toBe('RIVOLock.youDoNotSellectDateIntoWeek');
});
