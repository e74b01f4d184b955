import { wallSwitch } from '../../simulator/devices/switches';
import {
  accountOf,
  endShares,
  loadNow,
  type ShareListEntry,
  server,
  sharedDevicesQuery,
  shareRooms,
  userOf,
} from '../app';
import type { Changes, State } from './changes';
import { listOf } from './entries';
import { firstRoomOf, homeOf, ids, other, roomById } from './house';
import { to } from './shares';

/** Number of switches in the room, with three lamps each */
const SWITCHES = 8;
const guest = 'Minh';
const room = () => roomById(ids.rooms[0]);
const lampsIn = (list: readonly { name: string }[]): State => ({
  lamps: list
    .map(({ name }) => name)
    .sort()
    .join(),
});
const shared = () => listOf<ShareListEntry>(sharedDevicesQuery);
const isFor = ({ guest: { name } }: { guest: { name: string } }) => name === guest;

/** Many devices that are shared together */
export const sharedRooms: Changes = {
  title: 'shares of a room',
  build(world) {
    for (let number = 1; number <= SWITCHES; number++)
      world.addDevice(
        homeOf(world),
        firstRoomOf(world),
        wallSwitch,
        ['a', 'b', 'c'].map((letter) => `Lamp ${number}${letter}`),
      );
  },
  queries: () => [sharedDevicesQuery],
  shown: () => lampsIn(shared()),
  stored: async () => lampsIn(server.world.shares.filter(isFor).map(({ row }) => row)),
  uses: {
    'shares the living room': {
      way: 'busy',
      tap() {
        const shown = room();
        return (
          shown && {
            wish: lampsIn(shown.devices),
            act: () => shareRooms([shown], to(guest)),
          }
        );
      },
    },
    'ends all shares': {
      way: 'busy',
      load: () => loadNow(sharedDevicesQuery),
      tap() {
        const all = shared();
        return all.length === 0
          ? undefined
          : {
              wish: { lamps: '' },
              act: () => endShares(all.map((device) => ({ device, person: userOf(device) }))),
            };
      },
    },
  },
  others: {
    async 'another phone ends all shares'() {
      const user_id = accountOf(guest).id;
      const list = server.world.shares.map(({ row }) => ({ user_id, device_id: row.id }));
      return list.length === 0
        ? undefined
        : other(
            'Device/deleteMultiDevice',
            { arr_user_device: JSON.stringify(list) },
            { lamps: '' },
          );
    },
  },
};
