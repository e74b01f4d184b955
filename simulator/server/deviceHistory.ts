import { placedOf } from './devices';
import { languageOf, type Requests, type Words } from './request';
import { asUser } from './sessions';

const HOUR = 3_600_000;

/** An event: its code, and its words. */
type Event = [type: number, words: Words];
const online: Event = [1, { en: 'Online', vi: 'Trực tuyến' }];
const offline: Event = [0, { en: 'Offline', vi: 'Ngoại tuyến' }];

/** What happens to a device in turn; the first kind that fits. */
const turns: [kind: RegExp, begins: Event, ends: Event][] = [
  [
    /mos|rada/,
    [12, { en: 'Motion', vi: 'Có chuyển động' }],
    [44, { en: 'All calm', vi: 'Hết chuyển động' }],
  ],
  [
    /sms|smoke/,
    [30, { en: 'Smoke', vi: 'Có khói' }],
    [31, { en: 'No more smoke', vi: 'Hết khói' }],
  ],
  [/lo(c|o)k/, [8, { en: 'Unlocked', vi: 'Đã mở khoá' }], [7, { en: 'Locked', vi: 'Đã khoá' }]],
  [
    /door|ocs|gate\d|gatezov|wsgate/,
    [4, { en: 'Opened', vi: 'Đã mở' }],
    [5, { en: 'Closed', vi: 'Đã đóng' }],
  ],
  [/./, [2, { en: 'Switched on', vi: 'Đã bật' }], [3, { en: 'Switched off', vi: 'Đã tắt' }]],
];

/** "2024-05-04 10:20:30", hours before now */
const ago = (hours: number) => {
  const time = new Date(Date.now() - hours * HOUR);
  const local = new Date(time.getTime() - time.getTimezoneOffset() * 60_000);
  return local.toISOString().slice(0, 19).replace('T', ' ');
};

/** The last three days of any device: something every two hours, and once no power. */
function events(kind: string, language: keyof Words) {
  const [, begins, ends] = turns.find(([kinds]) => kinds.test(kind)) ?? [0, online, offline];
  return Array.from({ length: 36 }, (_, index) => {
    const usual = index % 2 ? begins : ends;
    const [type, words] = index === 20 ? online : index === 21 ? offline : usual;
    return { type, text_cmd: words[language], timecreate: ago(2 * index + 0.5) };
  });
}

export const deviceHistory: Requests = {
  'Device/getSwitchHistory': asUser((asked) => {
    const { row } = placedOf(asked.world, asked.user, asked.fields.device_id);
    return events(row.device.model.kind, languageOf(asked));
  }),
  'Device/getActionHistory': asUser((asked) => {
    const { world, user, fields } = asked;
    placedOf(world, user, fields.device_id);
    const words = { en: `Opened by ${user.name}`, vi: `${user.name} đã mở` };
    return [3, 9, 27].map((hours) => ({
      description: words[languageOf(asked)],
      action_time: ago(hours),
    }));
  }),
};
