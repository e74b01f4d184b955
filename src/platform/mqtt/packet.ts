const encoder = new TextEncoder();
const bytesOf = (content: Uint8Array | string) =>
  typeof content === 'string' ? encoder.encode(content) : content;

const PUBLISH = 0x30;

/** A message that the broker passes on at most once (QoS 0), as MQTT 3.1.1 writes it. */
export function publishPacket(topic: string, payload: Uint8Array | string) {
  const name = bytesOf(topic);
  const content = bytesOf(payload);
  const head = [PUBLISH];
  // The length of what follows, seven bits a byte, the lowest first.
  let length = 2 + name.length + content.length;
  for (; length > 0x7f; length >>= 7) head.push((length & 0x7f) | 0x80);
  head.push(length, name.length >> 8, name.length & 0xff);
  const packet = new Uint8Array(head.length + name.length + content.length);
  packet.set(head);
  packet.set(name, head.length);
  packet.set(content, head.length + name.length);
  return packet;
}
