export const en = {
  lunarCalendar: 'Lunar calendar',

  'weekday.monday': 'Monday',
  'weekday.tuesday': 'Tuesday',
  'weekday.wednesday': 'Wednesday',
  'weekday.thursday': 'Thursday',
  'weekday.friday': 'Friday',
  'weekday.saturday': 'Saturday',
  'weekday.sunday': 'Sunday',

  // days of the solar calendar
  'event.newYear': 'New Year',
  'event.valentine': 'Valentine’s Day',
  'event.doctors': 'Vietnamese Doctors’ Day',
  'event.womenWorld': 'International Women’s Day',
  'event.reunification': 'Reunification Day',
  'event.labour': 'Labour Day',
  'event.children': 'Children’s Day',
  'event.family': 'Vietnamese Family Day',
  'event.invalids': 'War Invalids and Martyrs Day',
  'event.national': 'National Day of Vietnam',
  'event.women': 'Vietnamese Women’s Day',
  'event.teachers': 'Vietnamese Teachers’ Day',
  'event.christmasEve': 'Christmas Eve',
  'event.christmas': 'Christmas',

  // days of the lunar calendar
  'event.tet': 'Tet, the Lunar New Year',
  'event.firstFullMoon': 'First full moon of the year',
  'event.hungKings': 'Festival of the Hung Kings',
  'event.buddha': 'Birthday of the Buddha',
  'event.doanNgo': 'Doan Ngo, the Mid-year Festival',
  'event.vuLan': 'Vu Lan, the day of thanks to parents',
  'event.midAutumn': 'Mid-Autumn Festival',
  'event.kitchenGods': 'The Kitchen Gods leave for heaven',

  // for all other days
  'saying.proverb': 'Vietnamese proverb',
  'saying.needle': 'Grind the iron long enough, and one day it is a needle.',
  'saying.lamp': 'Near the ink you turn black, near the lamp you shine.',
  'saying.fruit': 'When you eat the fruit, remember who planted the tree.',
  'saying.journey': 'A day on the road brings home a basket of wisdom.',
  'saying.wood': 'Good wood is better than good paint.',
  'saying.leaves': 'Whole leaves wrap the torn ones.',
  'saying.words': 'Words cost nothing. Choose those that please.',
  'saying.trees': 'One tree makes no hill; three together are a mountain.',
  'saying.stone': 'Running water wears down the stone.',
  'saying.hand': 'A hundred theories are worth less than one practised hand.',
  'saying.source': 'When you drink the water, remember its spring.',
  'saying.horse': 'When one horse is ill, the whole stable leaves its grass.',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}
