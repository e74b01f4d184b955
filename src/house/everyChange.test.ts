import { allRooms, inAllRooms, testChanges } from '../testChanges';
import { createRoom, deleteRoom, sortRooms, updateRoom } from './rooms';

const rooms = inAllRooms(
  ({ name, devices }) => `${name}: ${devices.map((device) => device.name).sort()}`,
);
const roomId = (name: string) => allRooms().find((room) => room.name === name)?.id ?? '';
const none = () => {};
const addRoom = () => createRoom('Sauna', 1, '', none, none);

testChanges({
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
});
