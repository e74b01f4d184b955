import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { addressOf, isDeviceLanChild } from '../../device/lan/gateway';
import { updateTopicSubAndPubDevice } from '../../device/lan/requests';
import { getAllDeviceByRoom } from '../../device/lookup';
import { isOwenDevice } from '../../device/rights';
import { replyTopicBehind } from '../../device/topics';
import { networkOf } from './network';

/** A large house has a hundred devices behind one gateway. */
const AT_ONCE = 4;

/**
 * Lets the devices of a network hear and speak through the gateway that now has its keys. Gives those that
 * could not be moved.
 */
export async function moveChildren(old: DeviceRecord, gatewayTopic: string) {
  const user = currentUser();
  const network = networkOf(old);
  if (!user || !network) return [];
  const devices = new Map<string, DeviceRecord>();
  for (const device of getAllDeviceByRoom(appStore.getState().room.room))
    if (isDeviceLanChild(device.root_type) && isOwenDevice(device) && networkOf(device) === network)
      devices.set(device.root_id, device);

  const move = (device: DeviceRecord) => {
    const address = addressOf(device) ?? 0;
    const replies = replyTopicBehind(gatewayTopic, address);
    return updateTopicSubAndPubDevice(user, device.root_id, gatewayTopic, replies);
  };
  const waiting = [...devices.values()].filter(({ topicsub }) => topicsub !== gatewayTopic);
  const lost: DeviceRecord[] = [];
  const work = async () => {
    for (let device = waiting.shift(); device; device = waiting.shift()) {
      const moved = device;
      await move(moved)
        .catch(() => move(moved))
        .catch(() => lost.push(moved));
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, work));
  return lost;
}
