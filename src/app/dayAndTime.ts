import { type DateLike, formatDate, toDate } from './helpers/dates';
import { translate } from './texts/translate';
import { houseNow } from './time';

const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
const DAY = 24 * 3600 * 1000;

/** When something has happened, as people say it: "Yesterday 06:41", "21/12 18:05". */
export function dayAndTime(time: DateLike, now = houseNow()): string {
  const date = toDate(time);
  const ago = (dayOf(now) - dayOf(date)) / DAY;
  if (ago === 0) return `${translate('today')} ${formatDate(date, 'HH:mm')}`;
  if (ago === 1) return `${translate('yesterday')} ${formatDate(date, 'HH:mm')}`;
  return formatDate(date, now.getFullYear() === date.getFullYear() ? 'DD/MM HH:mm' : 'DD/MM/YYYY');
}
