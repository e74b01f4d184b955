import { type DateLike, formatDate, toDate } from './helpers/dates';
import { padNumber } from './helpers/values';
import { currentLanguage, JAPAN, translate } from './texts/translate';
import { houseNow } from './time';

// Dates as people read them, the same on every page of one language. What devices and servers are told is written with
// `formatDate`; numbers are written with `formatMoney` and `formatSmartNumber`.

/** "06:41" */
export const writeTime = (value: DateLike) => formatDate(value, 'HH:mm');

/** "23/12/2026", in Japanese "2026/12/23"; "" for what is no date */
export const writeDay = (value: DateLike) =>
  formatDate(value, currentLanguage() === JAPAN ? 'YYYY/MM/DD' : 'DD/MM/YYYY');

const shortDay = () => (currentLanguage() === JAPAN ? 'MM/DD' : 'DD/MM');

/** "23/12", in Japanese "12/23"; "" for what is no date */
export const writeShortDay = (value: DateLike) => formatDate(value, shortDay());

/** The same for a day that may be in no calendar of ours, as those of the moon. */
export const writeDayAndMonth = (day: number, month: number) =>
  shortDay().replace('DD', padNumber(day)).replace('MM', padNumber(month));

/** "23/12/2026 06:41", also for yesterday: where two moments stand side by side */
export const writeFullMoment = (value: DateLike) => `${writeDay(value)} ${writeTime(value)}`.trim();

/** Today, yesterday, or the day itself. */
export function nameDay(value: DateLike, now = houseNow()): string {
  const day = writeDay(value);
  if (!day) return '';
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  return day === writeDay(now)
    ? translate('today')
    : day === writeDay(yesterday)
      ? translate('yesterday')
      : day;
}

/** When something has happened: "Yesterday 06:41" */
export const writeMoment = (value: DateLike, now = houseNow()) =>
  `${nameDay(value, now)} ${writeTime(value)}`.trim();

/** "12/2026", in Japanese "2026年12月" */
export function writeMonth(value: DateLike): string {
  const date = toDate(value);
  return translate('monthOfYear', { month: date.getMonth() + 1, year: date.getFullYear() });
}

export const writeSpan = (start: DateLike, end: DateLike, write = writeDay) =>
  `${write(start)} – ${write(end)}`;
