import {
  changeDataExtra,
  changeRootExtra,
  extraOf,
  loadHouses,
  type RoomRecord,
  rootExtraOf,
  server,
} from '../app';
import type { Changes, State } from './changes';
import { homeOf, ids, lamp, other, rooms, untilNothingIsUnderWay } from './house';

const FIELDS = ['first', 'second'];
function describe(list: readonly RoomRecord[]): State {
  const device = list.flatMap(({ devices }) => devices).find(({ id }) => String(id) === ids.lamp);
  const state: State = {};
  if (!device) return state;
  for (const name of FIELDS) {
    state[`${name} setting`] = String(Object(extraOf(device))[name] ?? '');
    state[`${name} common setting`] = String(Object(rootExtraOf(device))[name] ?? '');
  }
  return state;
}

/** The settings of a device. The server only replaces all of them. */
export const deviceSettings: Changes = {
  title: 'device settings',
  queries: () => [],
  shown: () => describe(rooms()),
  stored: async () =>
    describe((await loadHouses(ids.house)).find(({ id }) => String(id) === ids.house)?.rooms ?? []),
  uses: Object.fromEntries(
    FIELDS.flatMap((name) => [
      [
        `changes the ${name} setting`,
        {
          way: 'direct' as const,
          tap: (n: number) => ({
            wish: { [`${name} setting`]: String(n) },
            act: () => changeDataExtra(lamp(), (extra) => void Object.assign(extra, { [name]: n })),
          }),
        },
      ],
      [
        `changes the ${name} common setting`,
        {
          way: 'direct' as const,
          tap: (n: number) => ({
            wish: { [`${name} common setting`]: String(n) },
            act: () => changeRootExtra(lamp(), { [name]: n }),
          }),
        },
      ],
    ]),
  ),
  others: {
    async 'another phone changes the second setting'(n) {
      await untilNothingIsUnderWay();
      const row = homeOf(server.world)
        .rooms.flatMap((room) => room.rows)
        .find(({ id }) => String(id) === ids.lamp);
      const stored = row?.more.data_extra;
      const known = typeof stored === 'string' ? JSON.parse(stored) : stored;
      return other(
        'Device/updateDataExtra',
        { device_id: ids.lamp, data_extra: JSON.stringify({ ...known, second: n }) },
        { 'second setting': String(n) },
      );
    },
  },
};
