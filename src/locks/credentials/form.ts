import type { TextKey } from '../../app/texts/translate';
import { houseNow } from '../../app/time';
import { LIFETIME_CYCLIC_RIVOLOCK, LIFETIME_INTERVAL_RIVOLOCK, type Lifetime } from '../constants';
import { everyDay, flagsOfDays, type Period } from './period';

/** What is entered for a new credential. */
export interface CredentialForm {
  lifetime: Lifetime;
  name: string;
  digits: string;
  start: Date;
  end: Date;
  /** minutes after midnight, on each of the days */
  dailyStart: number;
  dailyEnd: number;
  /** codes of the chosen days: Monday 2 to Saturday 7, Sunday 1 */
  days: number[];
}

/** What a sort of lock can take. */
export interface FormRules {
  /** characters */
  nameLength: number;
  nameTooLong: TextKey;
  /** of a credential that is typed in */
  digits?: { pattern: RegExp; most: number; wrong: TextKey };
}

export const makersRules: FormRules = {
  nameLength: 15,
  nameTooLong: 'slock.rangeNamePswLimitEmpty',
};
export const makersPasswordRules: FormRules = {
  ...makersRules,
  digits: { pattern: /^\d{6}$/, most: 6, wrong: 'slock.limitPswLength' },
};

const minuteOf = (date: Date) => Math.floor(date.getTime() / 60_000);
const at = (day: Date, hours: number, minutes = 0, seconds = 0) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate(), hours, minutes, seconds);
const startOfDay = (day: Date) => at(day, 0);
const endOfDay = (day: Date) => at(day, 23, 59, 59);
const inDays = (days: number) => {
  const now = houseNow();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days);
};

/** days for which certain days of the week are proposed: who chooses Tuesdays does not mean today */
const WEEKLY = 30;

/** The form as it opens: from today on, every day from morning to evening. */
export const emptyForm = (lifetime: Lifetime): CredentialForm => ({
  ...{ lifetime, name: '', digits: '' },
  start: startOfDay(houseNow()),
  end: endOfDay(inDays(lifetime === LIFETIME_CYCLIC_RIVOLOCK ? WEEKLY : 0)),
  ...{ dailyStart: 8 * 60, dailyEnd: 18 * 60, days: [...everyDay] },
});

function limitsOf({ lifetime, start, end }: CredentialForm): [first: Date, last: Date] {
  const isOneMoment = Math.floor(start.getTime() / 1000) === Math.floor(end.getTime() / 1000);
  const isWholeDays = lifetime === LIFETIME_CYCLIC_RIVOLOCK || isOneMoment;
  return isWholeDays ? [startOfDay(start), endOfDay(end)] : [start, end];
}

/** Is one of these days of the week between the first day and the last? */
function holdsOneOf(days: readonly number[], first: Date, last: Date): boolean {
  for (let after = 0; after < 7; after++) {
    const day = new Date(first.getFullYear(), first.getMonth(), first.getDate() + after);
    // Sunday 1 to Saturday 7
    if (day <= last && days.includes(day.getDay() + 1)) return true;
  }
  return false;
}

/** The first thing that is wrong with what was entered, or when the credential is to hold. */
export function readForm(
  form: CredentialForm,
  rules: FormRules,
  now = houseNow(),
): TextKey | Period {
  const { lifetime, name, digits, start, end, dailyStart, dailyEnd, days } = form;
  const isCyclic = lifetime === LIFETIME_CYCLIC_RIVOLOCK;
  const isLimited = isCyclic || lifetime === LIFETIME_INTERVAL_RIVOLOCK;
  if (name.trim() === '') return 'slock.rangeNamePswNoEmpty';
  if (name.trim().length > rules.nameLength) return rules.nameTooLong;
  if (isLimited && minuteOf(start) > minuteOf(end)) return 'RIVOLock.timeStartBigTimeEnd';
  if (isCyclic && dailyStart >= dailyEnd) return 'RIVOLock.hoursEndAfterHoursStart';
  if (isCyclic && days.length === 0) return 'RIVOLock.plsSelectDayOfWeek';
  if (isCyclic && !holdsOneOf(days, start, end)) return 'slock.noSuchDay';
  if (rules.digits && !rules.digits.pattern.test(digits)) return rules.digits.wrong;
  const [first, last] = limitsOf(form);
  if (isLimited && startOfDay(now) > startOfDay(first)) return 'RIVOLock.timeStatNeedThanNow';
  if (isLimited && now > last) return 'RIVOLock.timeEndError';
  return isCyclic
    ? {
        lifetime,
        start: at(start, 0, dailyStart),
        end: at(end, 0, dailyEnd),
        dow: flagsOfDays(days),
      }
    : { lifetime, start: first, end: last, dow: [1, 1, 1, 1, 1, 1, 1] };
}
