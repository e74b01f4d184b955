import { offer } from '../../simulator/server/houses';
import type { HouseRecord } from '../app/records';
import { currentHouse } from '../app/session';
import { appStore } from '../app/store';
import { fetchListRoom } from '../device/house/loading';
import { allRooms, inAllRooms, listOf, testChanges } from '../testChanges';
import { accountOf, server } from '../testServer';
import { addOrUpdateHouse, deleteHouse, setDefaultHouse } from './houses';
import {
  acceptOwnershipHouseAlert,
  cancelOwnershipHouseAlert,
  houseOffersQuery,
  offeredHousesQuery,
  rejectOwnershipHouseAlert,
} from './ownership';
import { leaveSharedHouse } from './received';
import {
  addDeviceRoom,
  createRoom,
  deleteRoom,
  sortDeviceRoom,
  sortRooms,
  updateRoom,
} from './rooms';

const { dispatch } = appStore;
const rooms = inAllRooms(
  ({ name, devices }) => `${name}: ${devices.map((device) => device.name).sort()}`,
);
const roomId = (name: string) => allRooms().find((room) => room.name === name)?.id ?? '';
const _none = () => {};
const addRoom = () => createRoom('Sauna', 1, '');

const deviceIds = (name: string) =>
  allRooms()
    .find((room) => room.name === name)
    ?.devices.map(({ id }) => id) ?? [];

const allHouses = () => appStore.getState().house.allHouse ?? [];
const houses = {
  load: () => dispatch(fetchListRoom()),
  texts: () => [
    allHouses()
      .map(({ name }) => name)
      .join(),
    currentHouse()?.name ?? '',
  ],
};
const house = () => currentHouse() as HouseRecord;
const houseNamed = (name: string) => allHouses().find((one) => one.name === name) as HouseRecord;
const texts = { name: 'Hut', address: 'Hue', timezone: 'GMT+07:00' };
const offered = listOf(
  () => offeredHousesQuery,
  ({ name }) => name,
);
const offers = listOf(
  () => houseOffersQuery,
  ({ name }) => name,
);
/** The record of a house that is being transferred. */
const transferred = (name: string) => {
  const id = String(server.world.houses.find((one) => one.name === name)?.id);
  return { id, name, rooms: [] };
};
const ownAndOffered = {
  load() {
    offers.load();
    houses.load();
  },
  texts: () => [...offers.texts(), ...houses.texts()],
};

testChanges(
  {
    'Room/addRoom': [rooms, addRoom],
    'Room/updateRoom': [rooms, () => updateRoom(roomId('Kitchen'), { name: 'Galley', icon: 1 })],
    'Room/deleteRoom': [rooms, () => deleteRoom(roomId('Kitchen'))],
    'Room/sortRoom': [
      rooms,
      () =>
        sortRooms(
          allRooms()
            .map(({ id }) => id)
            .reverse(),
        ),
    ],

    'Room/sortDevice': [
      inAllRooms(({ name, devices }) => `${name}: ${devices.map((device) => device.name)}`),
      () => sortDeviceRoom(roomId('Kitchen'), deviceIds('Kitchen').reverse()),
    ],
    'Room/addDevice': [rooms, () => addDeviceRoom(deviceIds('Kitchen'), roomId('Bedroom'))],
    'home/addHome': [houses, () => addOrUpdateHouse(texts)],
    'home/updateHome': [houses, () => addOrUpdateHouse(texts, house())],
    'home/deleteHome': [houses, () => deleteHouse(house())],
    'home/setDefault': [houses, () => setDefaultHouse(houseNamed('Lake house'))],
    'home/deleteHomeShared': [houses, () => leaveSharedHouse(houseNamed('Lake house'))],
    'home/acceptOwnership': [
      ownAndOffered,
      () => acceptOwnershipHouseAlert(transferred('Lake house')),
    ],
    'home/rejectOwnership': [offers, () => rejectOwnershipHouseAlert(transferred('Lake house'))],
    'home/cancelOwnership': [
      offered,
      () => cancelOwnershipHouseAlert(transferred('Garden street 12')),
    ],
  },
  () => {
    const [lan, minh] = [accountOf('Lan Tran'), accountOf('Minh Pham')];
    for (const one of server.world.houses) offer(server.world, one, one.owner === lan ? minh : lan);
  },
);
