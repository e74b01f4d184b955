import type { en } from './en';

export const ja: typeof en = {
  lunarCalendar: '旧暦',

  'weekday.monday': '月曜日',
  'weekday.tuesday': '火曜日',
  'weekday.wednesday': '水曜日',
  'weekday.thursday': '木曜日',
  'weekday.friday': '金曜日',
  'weekday.saturday': '土曜日',
  'weekday.sunday': '日曜日',

  // solar events
  'event.newYear': '元日',
  'event.valentine': 'バレンタインデー',
  'event.doctors': 'ベトナム医師の日',
  'event.womenWorld': '国際女性デー',
  'event.reunification': '南部解放・統一記念日',
  'event.labour': 'メーデー',
  'event.children': '国際子どもの日',
  'event.family': 'ベトナム家族の日',
  'event.invalids': '傷病兵と戦没者の日',
  'event.national': 'ベトナム建国記念日',
  'event.women': 'ベトナム女性の日',
  'event.teachers': 'ベトナム教師の日',
  'event.christmasEve': 'クリスマスイブ',
  'event.christmas': 'クリスマス',

  // lunar events
  'event.tet': 'テト（旧正月）',
  'event.firstFullMoon': '上元節',
  'event.hungKings': 'フン王の命日',
  'event.buddha': '仏誕節',
  'event.doanNgo': '端午節',
  'event.vuLan': 'ブーラン（盂蘭盆）',
  'event.midAutumn': '中秋節',
  'event.kitchenGods': 'かまどの神が天に帰る日',

  // sayings for all other days
  'saying.proverb': 'ベトナムのことわざ',
  'saying.needle': '鉄も磨き続ければ、いつか針になる。',
  'saying.lamp': '墨に近づけば黒く、灯に近づけば明るくなる。',
  'saying.fruit': '実を食べるときは、木を植えた人を思え。',
  'saying.journey': '一日旅をすれば、一籠の知恵を学ぶ。',
  'saying.wood': '塗りの良さより、木の良さ。',
  'saying.leaves': '破れた葉は、きれいな葉が包む。',
  'saying.words': '言葉はただ。心にかなう言葉を選べ。',
  'saying.trees': '一本の木は丘にならず、三本集まれば高い山になる。',
  'saying.stone': '流れる水は石をも削る。',
  'saying.hand': '百の理屈より、慣れた手。',
  'saying.source': '水を飲むときは、源を思え。',
  'saying.horse': '一頭の馬が病めば、みなが草を食べない。',
};
