import { open, seal } from '../ciphers';
import { ownServers } from '../server/ownServers';
import type { World } from '../world';
import type { Device, Frame } from './device';

/** where devices have their server on their own access points */
export const ADDRESS = '192.168.4.1';

/** What the device says first after a command. */
const answerOf = <S>(device: Device<S>, frame: Frame) =>
  new Promise<Frame>((answered) => {
    const before = device.onSay;
    device.onSay = (said) => {
      device.onSay = before;
      before?.(said);
      answered(said);
    };
    device.answer(frame);
  });

/** Lets a device open a Wi-Fi, in which it takes commands as forms. */
export function addOwnWifi<S>(world: World, device: Device<S>, password: string) {
  world.accessPoints.push({
    name: device.id,
    password,
    onPhone(isIn) {
      if (!isIn) return void ownServers(world).delete(ADDRESS);
      ownServers(world).set(ADDRESS, async (path, { cmd = '' }) => {
        if (path !== 'control' || device.mood === 'silent') return undefined;
        const frame: Frame = JSON.parse(open(Buffer.from(cmd, 'base64'), device.keys));
        device.received.push(frame);
        const answer = await answerOf(device, frame);
        return seal(JSON.stringify(answer), device.keys).toString('base64');
      });
    },
  });
}
