import { sceneButton } from '../../simulator/houses/links';
import {
  appStore,
  commandsForPress,
  deviceOf,
  fetchListRoom,
  getDeviceListByRootID,
  isInReach,
  requestOrThrow,
  server,
} from '../app';
import { finish, wait } from '../engine/clock';
import { note } from '../engine/trace';
import type { Newcomer } from './kinds';
import { placesOf } from './places';

const NAME = 'Scene button';
const TOGGLE = 3;
/** ms in which the slowest network loads the house */
const LOADING_TIME = 10_000;

/** The links that the device itself stores */
export const linksIn = ({ device }: Newcomer) => JSON.stringify(device.state?.links?.buttons ?? []);

/** The user links the device with a scene button, if the app offers it. */
export async function linkWithButton(one: Newcomer) {
  const [place] = placesOf(one);
  const [room] = place?.house.rooms ?? [];
  if (!place || !room) return;
  const { world } = server;
  const { id } = world.addDevice(place.house, room, sceneButton(world), [NAME]);
  for (const { device, more } of room.rows) if (device.id === id) more.data_extra = { noHS: true };
  appStore.dispatch(fetchListRoom());
  await wait(LOADING_TIME);
  const [channel] = getDeviceListByRootID(one.device.id);
  if (!channel || !isInReach(channel, deviceOf(NAME))) return;
  const steps = commandsForPress(deviceOf(NAME), 1, [channel], {}, { [channel.id]: TOGGLE });
  for (const step of steps) await finish(requestOrThrow(step).catch(() => note('it isn’t linked')));
  // The server also stores the link.
  await wait(2000);
}
