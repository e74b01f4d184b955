import { formatMoney, formatSmartNumber } from '../helpers/values';
import { installTexts, setI18nConfig } from '../texts/translate';
import { formatDay, formatMonth, formatRelativeDateTime, formatRelativeDay } from './format';

installTexts({
  en: () => ({ today: 'Today', yesterday: 'Yesterday', monthOfYear: '%{month}/%{year}' }),
  vi: () => ({ today: 'Hôm nay', yesterday: 'Hôm qua', monthOfYear: 'Tháng %{month}/%{year}' }),
  lo: () => ({}),
  ja: () => ({ today: '今日', yesterday: '昨日', monthOfYear: '%{year}年%{month}月' }),
});
afterEach(() => setI18nConfig('vi'));

// The first day of a year, so that yesterday is in another month and year.
const now = new Date(2027, 0, 1, 0, 5);

test.each([
  ['vi', 'Hôm nay 00:01', 'Hôm qua 06:41', '30/12/2026 23:59', 'Tháng 12/2026'],
  ['en', 'Today 00:01', 'Yesterday 06:41', '30/12/2026 23:59', '12/2026'],
  ['ja', '今日 00:01', '昨日 06:41', '2026/12/30 23:59', '2026年12月'],
])('formats dates in %s', (language, today, yesterday, before, month) => {
  setI18nConfig(language);
  const moments = ['2027-01-01 00:01:10', '2026-12-31 06:41:59', '2026-12-30 23:59:00'];
  expect(moments.map((moment) => formatRelativeDateTime(moment, now))).toEqual([
    today,
    yesterday,
    before,
  ]);
  expect(formatMonth('2026-12-31')).toBe(month);
});

test('returns an empty text for an invalid date', () => {
  expect([
    formatDay(''),
    formatRelativeDay('soon', now),
    formatRelativeDateTime('0000-00-00 00:00:00', now),
  ]).toEqual(['', '', '']);
});

test.each([
  ['vi', '1.234.567,5', '0,13', '20.346'],
  ['lo', '1.234.567,5', '0,13', '20.346'],
  ['en', '1,234,567.5', '0.13', '20,346'],
  ['ja', '1,234,567.5', '0.13', '20,346'],
])('formats numbers in %s', (language, money, small, large) => {
  setI18nConfig(language);
  expect([formatMoney('1234567.5'), formatSmartNumber(0.126), formatSmartNumber(20345.6)]).toEqual([
    money,
    small,
    large,
  ]);
});
