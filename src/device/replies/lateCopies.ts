import type { DeviceReply } from '../family/messages';
import { openConnection } from '../reach/connection';
import { startTimeOf } from '../reach/messageTimes';

interface Message {
  text: string;
  time: number;
  /** The way by which its copy will arrive */
  connection: ReturnType<typeof openConnection>;
}
/** What devices have sent over Bluetooth lately, by root id */
const sentNearby = new Map<string, readonly Message[]>();

/** ms by which the network can be slower than Bluetooth */
const LONGEST_DELAY = 10_000;

/**
 * A device that is connected over Bluetooth also sends its messages over the network. If that is slow, an "on" arrives after
 * the "off" that has followed over Bluetooth. Returns whether this message is such a copy. After an outage, there are none.
 */
export function isLateCopy({ device, frame, transport }: DeviceReply): boolean {
  const { root_id } = device;
  const isNearby = transport === 'ble';
  if (!isNearby && !sentNearby.has(root_id)) return false;
  const now = performance.now();
  const oldest = Math.max(now - LONGEST_DELAY, startTimeOf(device) ?? 0);
  const connection = openConnection();
  const text = JSON.stringify(frame);
  const known = (sentNearby.get(root_id) ?? []).filter(
    (message) => message.time > oldest && message.connection === connection,
  );
  const place = isNearby ? -1 : known.findIndex((message) => message.text === text);
  // Another message is from before the phone was connected. Then the copies are needed, because they are newer.
  const awaited = place < 0 ? [] : known.slice(place + 1);
  const rest = isNearby ? [...known, { text, time: now, connection }] : awaited;
  if (rest.length > 0) sentNearby.set(root_id, rest);
  else sentNearby.delete(root_id);
  return place >= 0 && rest.length > 0;
}
