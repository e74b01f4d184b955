import { getLunarDate, type LunarDate } from '../../app/helpers/lunar';

const known = new Map<string, LunarDate>();

/** The lunar date of a day. It takes some reckoning, so it is done once. */
export function lunarDateOf(date: Date): LunarDate {
  const key = date.toDateString();
  let lunar = known.get(key);
  if (!lunar) {
    lunar = getLunarDate(date.getDate(), date.getMonth() + 1, date.getFullYear());
    known.set(key, lunar);
  }
  return lunar;
}
