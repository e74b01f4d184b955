import { Gateway } from '../gateways/gateway';
import { climateSensor, meshSwitch, newGateway } from '../gateways/models';
import { table, type World } from '../world';
import { enterNetwork } from './gateway';

/** ms; a new device repeats its question while it waits */
const ASKS_EVERY = 3000;

/** Gateways that nobody has set up yet. */
export const waitingGateways = table((): Gateway[] => []);

/** Fresh from the shop: a gateway in the house's network, and two devices that it hears once it is set up. */
export function addNewcomers(world: World) {
  const gateway = new Gateway(newGateway, world.newRootId(newGateway.kind), world);
  waitingGateways(world).push(gateway);
  world.devices.set(gateway.device.id, gateway.device);
  const lamps = gateway.add(meshSwitch, world.newRootId(meshSwitch.kind), 2);
  world.devices.set(lamps.id, lamps);
  const sensor = gateway.add(climateSensor, world.newRootId(climateSensor.kind));
  world.devices.set(sensor.id, sensor);
  enterNetwork(world, gateway, 3);
  world.every(ASKS_EVERY, () => gateway.askForAll());
}
