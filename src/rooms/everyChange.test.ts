import { allRooms, inAllRooms, testChanges } from '../testChanges';
import { rowOf, server } from '../testServer';
import { doResetBGRoom } from './roomPicture';

const cameras = inAllRooms(({ name, camera_info }) => `${name} ${camera_info?.id}`);
const roomWithCamera = () => {
  const room = allRooms().find(({ camera_info }) => camera_info);
  if (!room) throw new Error('No room has a camera');
  return room;
};

testChanges({ 'Room/deleteCamera': [cameras, () => doResetBGRoom(roomWithCamera())] }, () => {
  const [room] = server.world.houses[0]?.rooms ?? [];
  if (room) room.camera = { id: String(rowOf('Garden camera').id) } as never;
});
