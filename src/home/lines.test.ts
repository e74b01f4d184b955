import { app } from '../app/feature';
import type { DeviceRecord } from '../app/records';
import type { RootState } from '../app/store';
import { install } from '../install';
import { areSameLines, homeLines } from './lines';

install([app]);

const lamp = (id: string, more: object = {}) =>
  ({ id, root_id: id, root_type: 'wallsw', name: id, is_hidden: '0', ...more }) as DeviceRecord;
const hall = { id: 1, name: 'Hall', is_hidden: 0, devices: [lamp('a'), lamp('b'), lamp('c')] };
const empty = { id: 2, name: 'Attic', is_hidden: 0, devices: [lamp('d', { is_hidden: '1' })] };

const home = (more: { favourites?: DeviceRecord[]; scenes?: object[]; setting?: object } = {}) =>
  homeLines({
    room: { room: [hall, empty] },
    device: { deviceSuggest: more.favourites ?? [] },
    collection: { collectionSuggest: more.scenes ?? [] },
    setting: { loadingBannerNotify: false, countNotify: {}, ...more.setting },
  } as unknown as RootState);

/** Sections and rooms by name, tiles by their ids. */
const told = (lines: ReturnType<typeof home>) =>
  lines
    .map((line) => {
      if ('section' in line) return line.section;
      return 'room' in line ? line.room.name : line.device.id;
    })
    .join(' ');

test.each<[string, Parameters<typeof home>[0], string]>([
  [
    'what is at hand comes first',
    { favourites: [lamp('b')], scenes: [{}] },
    'devices b scenes notices Hall a b c',
  ],
  ['what nobody has chosen yet comes last', {}, 'Hall a b c notices devices scenes'],
  [
    'nothing jumps while the server is asked',
    { favourites: [lamp('b')], setting: { loadingBannerNotify: true } },
    'devices scenes notices Hall a b c',
  ],
  [
    'somebody waits for an answer',
    { favourites: [lamp('b')], setting: { countNotify: { deviceReceive: '2' } } },
    'notices devices b Hall a b c scenes',
  ],
])('the home screen: %s', (_, more, expected) => {
  expect(told(home(more))).toBe(expected);
});

test('the lines stay when a device reports, and change with their order', () => {
  const before = home({ favourites: [lamp('a'), lamp('b')] });
  expect(areSameLines(before, home({ favourites: [lamp('a', { value: 'on' }), lamp('b')] }))).toBe(
    true,
  );
  expect(areSameLines(before, home({ favourites: [lamp('b'), lamp('a')] }))).toBe(false);
});
