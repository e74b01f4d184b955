import type { LunarDate } from '../../app/helpers/lunar';
import type { TextKey } from '../../app/texts/translate';

/** What the calendar knows of days. A day's key is "2-9", the day and the month. */
export class DataSourceCalendar {
  /** shown on days on which nothing happens */
  static readonly danhNgon: readonly { content: TextKey; auth: TextKey }[] = [
    { content: 'saying.needle', auth: 'saying.proverb' },
    { content: 'saying.lamp', auth: 'saying.proverb' },
    { content: 'saying.fruit', auth: 'saying.proverb' },
    { content: 'saying.journey', auth: 'saying.proverb' },
    { content: 'saying.wood', auth: 'saying.proverb' },
    { content: 'saying.leaves', auth: 'saying.proverb' },
    { content: 'saying.words', auth: 'saying.proverb' },
    { content: 'saying.trees', auth: 'saying.proverb' },
    { content: 'saying.stone', auth: 'saying.proverb' },
    { content: 'saying.hand', auth: 'saying.proverb' },
    { content: 'saying.source', auth: 'saying.proverb' },
    { content: 'saying.horse', auth: 'saying.proverb' },
  ];

  static readonly eventDuong: Readonly<Record<string, TextKey>> = {
    '1-1': 'event.newYear',
    '14-2': 'event.valentine',
    '27-2': 'event.doctors',
    '8-3': 'event.womenWorld',
    '30-4': 'event.reunification',
    '1-5': 'event.labour',
    '1-6': 'event.children',
    '28-6': 'event.family',
    '27-7': 'event.invalids',
    '2-9': 'event.national',
    '20-10': 'event.women',
    '20-11': 'event.teachers',
    '24-12': 'event.christmasEve',
    '25-12': 'event.christmas',
  };

  static readonly eventAm: Readonly<Record<string, TextKey>> = {
    '1-1': 'event.tet',
    '15-1': 'event.firstFullMoon',
    '10-3': 'event.hungKings',
    '15-4': 'event.buddha',
    '5-5': 'event.doanNgo',
    '15-7': 'event.vuLan',
    '15-8': 'event.midAutumn',
    '23-12': 'event.kitchenGods',
  };

  /** days off, by the solar and by the lunar calendar */
  static readonly ngayNghi: Readonly<Record<'duongLich' | 'amLich', Record<string, 1>>> = {
    duongLich: { '1-1': 1, '30-4': 1, '1-5': 1, '2-9': 1 },
    amLich: { '29-12': 1, '30-12': 1, '1-1': 1, '2-1': 1, '3-1': 1, '10-3': 1 },
  };
}

/** Sunday first */
export const dayOfWeekNameShort: readonly TextKey[] = [
  'sun',
  'mon',
  'tue',
  'wed',
  'thu',
  'fri',
  'sat',
];
export const dayOfWeekNameLong: readonly TextKey[] = [
  'weekday.sunday',
  'weekday.monday',
  'weekday.tuesday',
  'weekday.wednesday',
  'weekday.thursday',
  'weekday.friday',
  'weekday.saturday',
];

const { eventDuong, eventAm, ngayNghi } = DataSourceCalendar;
const solarKey = (date: Date) => `${date.getDate()}-${date.getMonth() + 1}`;
const lunarKey = ({ day, month }: LunarDate) => `${day}-${month}`;

export const eventsOf = (date: Date, lunar: LunarDate): TextKey[] =>
  [eventDuong[solarKey(date)], eventAm[lunarKey(lunar)]].filter((event) => event !== undefined);

/** A Sunday or a day off. */
export const isFreeDay = (date: Date, lunar: LunarDate): boolean =>
  date.getDay() === 0 || solarKey(date) in ngayNghi.duongLich || lunarKey(lunar) in ngayNghi.amLich;

/** Days on which many people go to the pagoda: new and full moon. */
export const isMoonDay = ({ day }: LunarDate): boolean => day === 1 || day === 15;
