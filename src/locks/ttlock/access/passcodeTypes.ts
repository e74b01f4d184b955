import type { TextKey } from '../../../app/texts/translate';
import { houseNow, momentOf, serverNow } from '../../../app/time';

/** `keyboardPwdType` of the lock cloud. */
export const ONE_TIME = 1;
export const PERMANENT = 2;
export const INTERVAL = 3;

/** What the types of passcodes are called. From the fifth on they hold at certain hours of certain days. */
export const PassCodeTypeTTlockData: readonly { parameter: number; type: TextKey }[] = (
  [
    'RIVOLock.codeOnce',
    'RIVOLock.codeForEver',
    'RIVOLock.codeInterval',
    'RIVOLock.codeErases',
    'RIVOLock.weekends',
    'RIVOLock.everyDay',
    'RIVOLock.workdays',
    'RIVOLock.mondays',
    'RIVOLock.tuesdays',
    'RIVOLock.wednesdays',
    'RIVOLock.thursdays',
    'RIVOLock.fridays',
    'RIVOLock.saturdays',
    'RIVOLock.sundays',
  ] as const
).map((type, index) => ({ parameter: index + 1, type }));

export const typeOf = (parameter: number) =>
  PassCodeTypeTTlockData.find((one) => one.parameter === parameter)?.type;

/** Types that people can choose for a code on certain days: weekends, and each day of the week. */
export const cyclicTypes = PassCodeTypeTTlockData.filter(
  ({ parameter }) => parameter === 5 || parameter >= 8,
);

/** The type of a code for one day of the week; 0 is Sunday. */
export const typeOfDay = (day: number) => (day === 0 ? 14 : day + 7);

const HOUR = 3_600_000;
/** ms for which a code that opens once can be used */
const ONCE_HOLDS = 6 * HOUR;

/** Whether a code that opens once still does. */
export function getStatePswOne({ start, isUsed }: { start: number; isUsed?: boolean }): TextKey {
  if (serverNow() - start > ONCE_HOLDS) return 'RIVOLock.expired';
  return isUsed ? 'RIVOLock.used' : 'RIVOLock.active';
}

/** Hours of the day from 0 to 24. */
export interface CyclicChoice {
  type: number;
  startHour: number;
  endHour: number;
}

const today = (hour: number) => {
  const now = houseNow();
  return momentOf(new Date(now.getFullYear(), now.getMonth(), now.getDate(), hour));
};

/** The hours as the lock cloud takes them, or what is wrong with them. */
export const readCyclicChoice = ({
  startHour,
  endHour,
}: CyclicChoice): TextKey | [number, number] =>
  startHour < endHour ? [today(startHour), today(endHour)] : 'RIVOLock.timeStartAfterTimeEnd';
