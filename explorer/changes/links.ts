import { linkedSwitch } from '../../simulator/devices/switches';
import { macOf, stairSensor } from '../../simulator/houses/links';
import {
  changeDeviceOwnership,
  deleteDeviceAndSendCmdIfNeed,
  getAllDeviceByRoom,
  server,
} from '../app';
import type { Changes, State, Use } from './changes';
import { firstRoomOf, homeOf, rooms } from './house';

const SENSORS = ['Stairs', 'Landing'];
const sensorNamed = (name: string) => getAllDeviceByRoom(rooms()).find((one) => one.name === name);

const light = () => {
  const { device } =
    homeOf(server.world)
      .rooms.flatMap(({ rows }) => rows)
      .find(({ name }) => name === 'Steps') ?? {};
  return device?.state as ReturnType<typeof linkedSwitch.state>;
};
/** If a sensor is gone, the light must have forgotten it: it would still react to it. */
const LEFT_LINKS = 'sensors that are gone, but still switch the light';
function describe(devices: readonly { name: string }[]): State {
  const left = SENSORS.filter((name) => devices.some((device) => device.name === name));
  return {
    ...Object.fromEntries(left.map((name) => [name, 'is there'])),
    [LEFT_LINKS]: String(light().links.sensors.length - left.length),
  };
}

/** Two sensors that switch a light without the server */
export const links: Changes = {
  title: 'links with sensors',
  build(world) {
    const house = homeOf(world);
    const room = firstRoomOf(world);
    const hoa = world.accounts.find(({ name }) => name === 'Hoa');
    if (hoa) world.addHouse(hoa, { name: 'Flat', address: 'Hue' });
    const { state } = world.addDevice(house, room, linkedSwitch, ['Steps']);
    // The app has saved that the light has links with sensors.
    for (const { name, more } of room.rows)
      if (name === 'Steps') more.data_extra = { type_list: 1 };
    for (const name of SENSORS) {
      const sensor = world.addDevice(house, room, stairSensor(world), [name]);
      state.links.sensors.push({ id: macOf(sensor), t: 2, act1: 1 });
    }
  },
  queries: () => [],
  shown: () => describe(getAllDeviceByRoom(rooms())),
  stored: async () => describe(homeOf(server.world).rooms.flatMap(({ rows }) => rows)),
  uses: {
    ...Object.fromEntries(
      SENSORS.map((name) => [
        `removes the sensor ${name}`,
        {
          way: 'busy',
          tap() {
            const sensor = sensorNamed(name);
            return (
              sensor && {
                wish: { [name]: undefined, [LEFT_LINKS]: '0' },
                act: () => deleteDeviceAndSendCmdIfNeed(sensor),
              }
            );
          },
        } satisfies Use,
      ]),
    ),
    'gives the sensors to Hoa': {
      way: 'busy',
      tap() {
        const given = SENSORS.flatMap((name) => sensorNamed(name) ?? []);
        const rootIds = given.map(({ root_id }) => root_id);
        return given.length > 0
          ? {
              wish: {
                ...Object.fromEntries(given.map(({ name }) => [name, undefined])),
                [LEFT_LINKS]: '0',
              },
              act: () => changeDeviceOwnership(rootIds, '0900000002'),
            }
          : undefined;
      },
    },
  },
  others: {},
};
