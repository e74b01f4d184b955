import { addRentedRooms } from '../../simulator/houses/rentedRooms';
import {
  accountOf,
  addRoomTenant,
  checkOutMotelRoom,
  fieldsOf,
  formOf,
  loadHouses,
  type RoomRecord,
  roomExtraOf,
  tenantOf,
  UpdateTenantPayment,
  unpaidBillsOf,
  updateMotelRoom,
} from '../app';
import type { Changes, State } from './changes';
import { ids, other, rooms } from './house';

const ROOMS = /^Room 10[1-4]$/;
const called = (name: string) => rooms().find((room) => room.name === name);
const tenantIn = (room: RoomRecord | undefined) => tenantOf(roomExtraOf(room));
function describe(list: readonly RoomRecord[]): State {
  const state: State = {};
  for (const room of list) {
    if (!ROOMS.test(room.name)) continue;
    const name = tenantIn(room)?.name;
    if (name) state[`tenant in ${room.name}`] = name;
    state[`rent of ${room.name}`] = fieldsOf(room).fields.roomPrice;
    state[`unpaid bills of ${room.name}`] = String(unpaidBillsOf(room).length);
  }
  return state;
}
const tenant = (name: string) => ({
  name,
  phone: '0912',
  address: '',
  info: '',
  note: '',
  date_in: '',
  money_paid: 0,
});

/** A house whose rooms are rented out */
export const rentals: Changes = {
  title: 'rented rooms',
  build(world) {
    const rented = addRentedRooms(world, accountOf('Lan Tran'));
    // The app opens the first house.
    world.houses.sort((one, two) => Number(two === rented) - Number(one === rented));
  },
  queries: () => [],
  shown: () => describe(rooms()),
  stored: async () =>
    describe((await loadHouses(ids.house)).find(({ id }) => String(id) === ids.house)?.rooms ?? []),
  uses: {
    'changes the rent': {
      way: 'busy',
      load: async () => {},
      tap(n) {
        const room = called('Room 102');
        if (!room) return undefined;
        const { fields, costs } = fieldsOf(room);
        const roomPrice = `${1 + (n % 90)},000,000`;
        return {
          wish: { 'rent of Room 102': roomPrice },
          act: () => updateMotelRoom(formOf({ ...fields, roomPrice }, costs), room),
        };
      },
    },
    'adds a tenant': {
      way: 'busy',
      tap(n) {
        const room = called('Room 103');
        if (!room || tenantIn(room)) return undefined;
        const name = `Hien ${n}`;
        return {
          wish: { 'tenant in Room 103': name },
          act: () => addRoomTenant(tenant(name), room),
        };
      },
    },
    'ends a tenancy': {
      way: 'busy',
      tap() {
        const room = called('Room 103');
        const known = tenantIn(room);
        if (!room || !known?.id) return undefined;
        return {
          wish: { 'tenant in Room 103': undefined },
          act: () => checkOutMotelRoom('05/03/2025', known, room),
        };
      },
    },
    'records a payment': {
      way: 'busy',
      tap() {
        const room = called('Room 104');
        const bills = room ? unpaidBillsOf(room) : [];
        const [bill] = bills;
        if (!room || !bill?.id) return undefined;
        const paid = { bill_id: bill.id, amount_paid: Number(bill.amount_total) };
        return {
          wish: { 'unpaid bills of Room 104': String(bills.length - 1) },
          act: () => UpdateTenantPayment(room, paid),
        };
      },
    },
  },
  others: {
    async 'another phone adds a tenant'(n) {
      const name = `Other ${n}`;
      const room = called('Room 103');
      return (
        room &&
        other(
          'Room/addTenant',
          { room_id: room.id, ...tenant(name) },
          { 'tenant in Room 103': name },
        )
      );
    },
  },
};
