import type { Device } from '../devices/device';
import { fetchesFirmware, takesFirmwareFromPhone } from '../devices/firmware';
import { publish } from '../server/firmware';
import type { House, Row, World } from '../world';

/** The code with which devices of a gateway are asked for their state. */
const STATE = 40;
const GATEWAY_INFO = 105;

/** There is newer firmware for some devices of the house, and they know how to get it. */
export function addFirmware(world: World, house: House) {
  const rows = house.rooms.flatMap((room) => room.rows);
  const row = (name: string): Row => {
    const found = rows.find((known) => known.name === name);
    if (!found) throw new Error(`There is no ${name}`);
    return found;
  };
  const device = (name: string): Device => row(name).device;

  publish(
    world,
    { kind: 'wallsw3', version: 240406, description: 'Goes back to the Wi-Fi faster.' },
    { kind: 'doorble5', version: 14 },
    { kind: 'gatewayesp', version: 320 },
    { kind: 'vornths', version: 131, description: 'The battery lasts longer.' },
    { kind: 'stairsensor', version: 6 },
  );
  fetchesFirmware(device('Worktop'), { 129: ['wallsw3', 'main'] });
  fetchesFirmware(device('Garage door'), { 146: ['sdoor5', 'main'], 200: ['doorble5', 'second'] });
  fetchesFirmware(device('Gateway'), { 115: ['gatewayesp', 'main'] }, GATEWAY_INFO);
  takesFirmwareFromPhone(world, device('Bedroom air'), 'vornths', STATE);
  row('Bedroom air').more.isNewBleCode = '1';
}
