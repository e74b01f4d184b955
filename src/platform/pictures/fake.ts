import type { Pictures } from './types';

/** What the person chooses next; null when he changes his mind. */
export const next: { uri: string | null } = { uri: 'file:///picture.jpg' };
export const discarded: string[] = [];

export const pictures = {
  choose: async () => next.uri,
  take: async () => next.uri,
  discard: (uri) => void discarded.push(uri),
} satisfies Pictures;
