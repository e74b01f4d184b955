import { placedOf } from './devices';
import { type Asked, type Requests, type Words, wordsFor } from './request';
import { asUser } from './sessions';

const HOUR = 3_600_000;

/** An event: its code, and its words. */
type Event = [type: number, words: Words];
const online: Event = [1, { en: 'Online', vi: 'Trực tuyến', lo: 'ອອນລາຍ', ja: 'オンライン' }];
const offline: Event = [0, { en: 'Offline', vi: 'Ngoại tuyến', lo: 'ອອບລາຍ', ja: 'オフライン' }];

/** What happens to a device in turn; the first kind that fits. */
const turns: [kind: RegExp, begins: Event, ends: Event][] = [
  [
    /mos|rada/,
    [12, { en: 'Motion', vi: 'Có chuyển động', lo: 'ມີການເຄື່ອນໄຫວ', ja: '動きあり' }],
    [44, { en: 'All calm', vi: 'Hết chuyển động', lo: 'ບໍ່ມີການເຄື່ອນໄຫວ', ja: '動きなし' }],
  ],
  [
    /sms|smoke/,
    [30, { en: 'Smoke', vi: 'Có khói', lo: 'ມີຄວັນ', ja: '煙あり' }],
    [31, { en: 'No more smoke', vi: 'Hết khói', lo: 'ບໍ່ມີຄວັນແລ້ວ', ja: '煙なし' }],
  ],
  [
    /lo(c|o)k/,
    [8, { en: 'Unlocked', vi: 'Đã mở khoá', lo: 'ປົດລັອກແລ້ວ', ja: '解錠' }],
    [7, { en: 'Locked', vi: 'Đã khoá', lo: 'ລັອກແລ້ວ', ja: '施錠' }],
  ],
  [
    /door|ocs|gate\d|gatezov|wsgate/,
    [4, { en: 'Opened', vi: 'Đã mở', lo: 'ເປີດແລ້ວ', ja: '開きました' }],
    [5, { en: 'Closed', vi: 'Đã đóng', lo: 'ປິດແລ້ວ', ja: '閉まりました' }],
  ],
  [
    /./,
    [2, { en: 'Switched on', vi: 'Đã bật', lo: 'ເປີດແລ້ວ', ja: 'オン' }],
    [3, { en: 'Switched off', vi: 'Đã tắt', lo: 'ປິດແລ້ວ', ja: 'オフ' }],
  ],
];

/** "2024-05-04 10:20:30", hours before now */
const ago = (hours: number) => {
  const time = new Date(Date.now() - hours * HOUR);
  const local = new Date(time.getTime() - time.getTimezoneOffset() * 60_000);
  return local.toISOString().slice(0, 19).replace('T', ' ');
};

/** The last three days of any device: something every two hours, and once no power. */
function events(asked: Asked, kind: string) {
  const [, begins, ends] = turns.find(([kinds]) => kinds.test(kind)) ?? [0, online, offline];
  return Array.from({ length: 36 }, (_, index) => {
    const usual = index % 2 ? begins : ends;
    const [type, words] = index === 20 ? online : index === 21 ? offline : usual;
    return { type, text_cmd: wordsFor(asked, words), timecreate: ago(2 * index + 0.5) };
  });
}

export const deviceHistory: Requests = {
  'Device/getSwitchHistory': asUser((asked) => {
    const { row } = placedOf(asked.world, asked.user, asked.fields.device_id);
    return events(asked, row.device.model.kind);
  }),
  'Device/getActionHistory': asUser((asked) => {
    const { world, user, fields } = asked;
    placedOf(world, user, fields.device_id);
    const description = wordsFor(asked, {
      en: `Opened by ${user.name}`,
      vi: `${user.name} đã mở`,
      lo: `${user.name} ເປີດ`,
      ja: `${user.name}さんが開けました`,
    });
    return [3, 9, 27].map((hours) => ({
      description,
      action_time: ago(hours),
    }));
  }),
};
