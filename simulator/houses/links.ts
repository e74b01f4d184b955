import type { Device, Model } from '../devices/device';
import { linkedSwitch } from '../devices/switches';
import { gatewayButton, linkedGatewaySwitch } from '../gateways/links';
import type { House, World } from '../world';
import type { addGateway } from './gateway';

/** Its address in the air, which others know it by. */
const macOf = ({ id }: Device) => (id.slice(-12).match(/../g) ?? []).join(':');

/** Lets all that is near hear a sensor ("sense") or a scene button ("button"). */
export const say = (world: World, event: string, word: unknown) => {
  for (const device of world.devices.values()) device.model.events?.[event]?.(device, word);
};

/** Six keys, and no gateway: what it drives is near it. A press names its key, 1 to 6, 7 to 12 twice, 13 to 18 long. */
const sceneButton = (world: World): Model<undefined> => ({
  kind: 'zelr6',
  type: 'zelr6',
  frameKey: 'gateway',
  version: 110,
  state: () => undefined,
  value: () => '',
  answers: {},
  events: { press: (button, btn) => say(world, 'button', { mac: macOf(button), btn }) },
});

/** Sees who walks on the stairs. */
const stairSensor = (world: World): Model<undefined> => ({
  kind: 'stairsensor',
  type: 'stairsensor',
  version: 240301,
  state: () => undefined,
  value: () => '',
  answers: {},
  events: { walk: (sensor, value) => say(world, 'sense', { id: macOf(sensor), value }) },
});

/** Devices on the stairs that drive each other without the cloud. */
export function addLinks(world: World, house: House, network: ReturnType<typeof addGateway>) {
  const stairs = house.rooms.find(({ name }) => name === 'Stairs');
  if (!stairs) return;
  world.addDevice(house, stairs, linkedSwitch, ['Landing light', 'Step lights']);
  world.addDevice(house, stairs, sceneButton(world), ['Landing button']);
  world.addDevice(house, stairs, stairSensor(world), ['Landing sensor']);
  for (const { name, more } of stairs.rows)
    if (name === 'Landing button') more.data_extra = { noHS: true };
  const attic = house.rooms.find(({ name }) => name === 'Attic') ?? stairs;
  network.add(linkedGatewaySwitch(world), attic, ['Rafter light', 'Ladder light']);
  network.add(gatewayButton(network.gateway), attic, ['Attic button']);
  for (const { name, more } of attic.rows) if (/Rafter|Ladder/.test(name)) more.isNewBleCode = '1';
}
