import { ceilingFan, wifiFan } from '../devices/fans';
import type { House, World } from '../world';

/** A fan on the wall of the bedroom, and one with a lamp under the ceiling of the study. */
export function addFans(world: World, house: House) {
  for (const [name, model, fan] of [
    ['Bedroom', wifiFan, 'Wall fan'],
    ['Study', ceilingFan, 'Ceiling fan'],
  ] as const) {
    const room = house.rooms.find((known) => known.name === name);
    if (!room) throw new Error(`There is no ${name}`);
    world.addDevice(house, room, model as typeof wifiFan, [fan]);
  }
}
