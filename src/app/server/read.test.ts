import { reported } from '../../platform/crashReports/fake';
import { readData } from './read';

const homes = 'https://api.example/v3/home/getListHome?token_id=secret';
const lamp = { id: '1', root_id: 'r', root_type: 'sw', name: 'Lamp', topicsub: 's', topicpub: 'p' };
const house = (rooms: unknown) => ({ id: 5, name: 'Home', rooms });

beforeEach(() => {
  reported.length = 0;
});

test('a damaged record is left out, the others are kept, and the maker hears of it without a name', () => {
  const rooms = [
    null,
    { id: 2, name: 'Loft', devices: [lamp, null, { id: '2' }, 'x'] },
    { name: 'X' },
  ];
  expect(readData(homes, [house(rooms), 7])).toEqual([
    house([{ id: 2, name: 'Loft', devices: [lamp] }]),
  ]);
  expect(reported).toContain('Damaged in an answer: device, root_id');
  expect(reported.join()).not.toMatch(/secret|Loft|Lamp/);
});

test.each([
  ['a list that is none', house('none'), house([])],
  ['a name that is none', { ...house([]), name: null }, { ...house([]), name: '' }],
  [
    'a zone that is none',
    { ...house([]), timezone: 7, address: {} },
    { ...house([]), timezone: 7 },
  ],
])('%s', (_, sent, known) => {
  expect(readData(homes, [sent])).toEqual([known]);
});

test('what no kind is known of loses the holes in its lists', () => {
  const url = 'https://api.example/v3/Any/thing';
  expect(readData(url, [{ a: 1 }, null])).toEqual([{ a: 1 }]);
  expect(readData(url, { items: [null, { a: 1 }], codes: [1, null] })).toEqual({
    items: [{ a: 1 }],
    codes: [1, null],
  });
  expect([readData(url, 7), readData(url, ['a', null])]).toEqual([7, ['a', null]]);
});

test('holes are closed however deep they lie, but for what is known by its place', () => {
  const url = 'https://api.example/v3/Any/thing';
  expect(readData(url, { a: { b: [{ c: [null, { d: 1 }] }, null] } })).toEqual({
    a: { b: [{ c: [{ d: 1 }] }] },
  });
  const months = { graph_data: [{ label: '1', value: 5 }, null, { label: '3', value: 7 }] };
  expect(readData('https://api.example/v3/Electric/getElectric', months)).toEqual({
    graph_data: [{ label: '1', value: 5 }, { label: '' }, { label: '3', value: 7 }],
  });
});

test('the hours of an older alarm stand among the timers of others, and have no number', () => {
  const hours = { alarm_slot: 1, active: 1, alarm: [{ id: 8 }, { id: 9 }] };
  const timer = { id: 3, alarm_type: 'on' };
  const list = [hours, { alarm: [] }, timer, { alarm_type: 'off' }];
  expect(readData('https://api.example/v3/Alarm/getListAlarm', list)).toEqual([hours, timer]);
});
