import { meshRollerDoor, rollerDoorR4 } from '../devices/doors';
import { addOwnWifi } from '../devices/ownWifi';
import { setMeta } from '../server/devices';
import type { House, Room, World } from '../world';
import type { addGateway } from './gateway';

const PASSWORD = '4930127756081';

/** A roller door without Bluetooth. Whoever stands in front of it uses the Wi-Fi that it opens. */
export function addWifiDoor(world: World, house: House, room: Room) {
  const door = world.addDevice(house, room, rollerDoorR4, ['Shop door']);
  addOwnWifi(world, door, PASSWORD);
  const row = room.rows.find(({ device }) => device === door);
  setMeta(world, String(row?.id), 'sdoor_pass_wifi', PASSWORD);
}

/** A roller door that only its gateway reaches. */
export const addMeshDoor = (network: ReturnType<typeof addGateway>, room: Room) =>
  network.add(meshRollerDoor, room, ['Barn door']);
