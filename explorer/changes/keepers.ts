import { clockSwitch } from '../../simulator/devices/clockSwitch';
import type { Device, Frame } from '../../simulator/devices/device';
import type { Gateway } from '../../simulator/gateways/gateway';
import { meshSwitch, newGateway } from '../../simulator/gateways/models';
import { addGateway } from '../../simulator/houses/gateway';
import type { House, Room, World } from '../../simulator/world';
import { changesEnded, getAllDeviceByRoom, server } from '../app';
import { disturb } from '../taps/faults';
import { connectGateway, entersLanMode } from '../taps/lan';
import type { Changes } from './changes';
import { firstRoomOf, homeOf, rooms } from './house';

// Gateways, and devices with a clock, store what users save, and run it without the server.

/** The channels of the switch for which they do it */
export const CHANNELS = ['Beam', 'Mirror'];
export function channelNamed(name: string) {
  const found = getAllDeviceByRoom(rooms()).find((one) => one.name === name);
  if (!found) throw new Error(`${name} is gone`);
  return found;
}

interface Kind extends Pick<Changes, 'events' | 'prepare'> {
  /** Codes of the commands that change what is stored */
  codes: readonly number[];
  /** Adds the switch, and returns the device that stores its entries. */
  build: (world: World, house: House, room: Room) => Device;
}

export const gateway: Kind = {
  codes: [63, 80, 83, 85, 88],
  build(world, house, room) {
    const { gateway, add } = addGateway(world, house, room, newGateway, 'Gateway');
    add(meshSwitch, room, CHANNELS);
    return gateway.device;
  },
  prepare: () => connectGateway(server.world, server.world.mesh.gateways[0] as Gateway),
  events: () => [entersLanMode()],
};

export const clock: Kind = {
  codes: [201, 202, 205],
  build: (world, house, room) => world.addDevice(house, room, clockSwitch, CHANNELS),
};

/** ms; then another phone no longer waits */
const LONGEST_CHANGE = 20_000;

/** What lists that such a device stores have in common */
export function keeperOf({ codes, build, prepare, events }: Kind) {
  let device: Device;
  let faults: ReturnType<typeof disturb>;
  const common = {
    isOnDevice: true,
    build(world) {
      device = build(world, homeOf(world), firstRoomOf(world));
    },
    prepare,
    events() {
      const isCommand = (frame: Frame) => codes.includes(Number(frame[device.frameKey]));
      faults = disturb({ device }, isCommand, () => {});
      return [...(events?.() ?? []), ...faults.events];
    },
  } satisfies Partial<Changes>;
  return {
    common,
    state: <S>() => device.state as S,
    /**
     * Another phone sends a command, once nothing is being changed: it replaces the whole entry, and the device can only keep
     * one. False without power.
     */
    async sendAsOther(code: number, frame: () => Frame | undefined): Promise<boolean> {
      await changesEnded(LONGEST_CHANGE);
      const fields = frame();
      if (!fields || !device.hasPower) return false;
      faults.asOther(() => device.answer({ [device.frameKey]: code, u: 99_999, ...fields }));
      return true;
    },
  };
}
