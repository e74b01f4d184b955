const encoder = new TextEncoder();

/** By their text: an app speaks on few topics, on each of them often. */
const topics = new Map<string, Uint8Array>();
function bytesOfTopic(topic: string) {
  let bytes = topics.get(topic);
  if (!bytes) {
    bytes = encoder.encode(topic);
    topics.set(topic, bytes);
  }
  return bytes;
}

const PUBLISH = 0x30;

/** A message that the broker passes on at most once (QoS 0), as MQTT 3.1.1 writes it. */
export function publishPacket(topic: string, payload: Uint8Array | string) {
  const name = bytesOfTopic(topic);
  const content = typeof payload === 'string' ? encoder.encode(payload) : payload;
  const length = 2 + name.length + content.length;
  let at = 1;
  for (let rest = length; rest > 0x7f; rest >>= 7) at++;
  const packet = new Uint8Array(1 + at + length);
  packet[0] = PUBLISH;
  // The length of what follows, seven bits a byte, the lowest first.
  let rest = length;
  for (at = 1; rest > 0x7f; rest >>= 7) packet[at++] = (rest & 0x7f) | 0x80;
  packet[at++] = rest;
  packet[at++] = name.length >> 8;
  packet[at++] = name.length;
  packet.set(name, at);
  packet.set(content, at + name.length);
  return packet;
}
