type Hear = (group: string) => void;

/** Who listens to the Wi-Fi itself, by the address of the phone that he is near. */
const listeners = new Map<string, Set<Hear>>();

/** Hears to which groups a phone sends. Gives the function that ends it. */
export function overhear(phone: string, hear: Hear) {
  const near = listeners.get(phone) ?? new Set();
  listeners.set(phone, near.add(hear));
  return () => void near.delete(hear);
}

export const isGroup = (address: string) => address.startsWith('239.');
export function sentToGroup(phone: string, group: string) {
  for (const hear of listeners.get(phone) ?? []) hear(group);
}
