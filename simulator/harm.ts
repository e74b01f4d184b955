// What can be wrong with the answers of a server: tests have the app live with each of these.

/** Numbers that look random and are the same every time, so that a failure comes back. */
function random(seed: number) {
  let state = seed;
  return () => {
    state = (state * 1_103_515_245 + 12_345) % 2_147_483_648;
    return state / 2_147_483_648;
  };
}

export type Harm = (value: unknown) => unknown;

export const harms: Readonly<Record<string, Harm>> = {
  missing: () => undefined,
  null: () => null,
  empty: (value) => (typeof value === 'object' ? (Array.isArray(value) ? [] : {}) : ''),
  'of another sort': (value) => (typeof value === 'string' ? { a: 1 } : 'x'),
  'there twice': (value) => (Array.isArray(value) ? [...value, ...value] : value),
};

/** Harms one member in eight, at every depth, and leaves the rest alone. */
function harmed(value: unknown, harm: Harm, next: () => number): unknown {
  if (typeof value !== 'object' || value === null) return value;
  const inner = (member: unknown) => (next() < 1 / 8 ? harm(member) : harmed(member, harm, next));
  if (Array.isArray(value)) return value.map(inner);
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, inner(member)]));
}

/** The text of a reply to this path with harmed data. What is no reply of the maker's servers stays as it is. */
export function harmReply(path: string, text: string, harm: Harm, seed: number): string {
  if (!text.startsWith('{')) return text;
  const { data, ...reply } = JSON.parse(text);
  // The same request is harmed in the same way, whatever came before it.
  const next = random(seed + [...path].reduce((sum, letter) => sum + letter.charCodeAt(0), 0));
  return JSON.stringify({ ...reply, data: harmed(data, harm, next) });
}
