import { wallSwitch } from '../devices/switches';
import { WifiNewcomer } from '../devices/wifiNewcomer';
import { Gateway } from '../gateways/gateway';
import { climateSensor, meshSwitch, newGateway } from '../gateways/models';
import { overhear } from '../phoneRadio/groups';
import { ownServers } from '../server/ownServers';
import { table, type World } from '../world';
import { enterNetwork } from './gateway';

/** ms; a new device repeats its question while it waits */
const ASKS_EVERY = 1500;

/** Gateways that nobody has set up yet. */
export const waitingGateways = table((): Gateway[] => []);

/** A switch that listens to the Wi-Fi, until a phone tells it the network. */
function addWifiSwitch(world: World) {
  const device = world.newDevice(wallSwitch, 2);
  const address = world.host.replace(/^127\.0\.0\./, '127.0.6.');
  const newcomer = new WifiNewcomer(device, {
    phone: world.host,
    address,
    onTopic: (topic) => world.connect(device, topic),
  });
  world.atEnd(overhear(world.host, (group) => newcomer.overhear(group)));
  world.atEnd(() => newcomer.leave());
  ownServers(world).set(address, (path, fields) => newcomer.answer(path, fields));
}

/**
 * Fresh from the shop: a switch, a gateway in the house's network, and two devices that it hears once it is
 * set up.
 */
export function addNewcomers(world: World) {
  addWifiSwitch(world);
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
