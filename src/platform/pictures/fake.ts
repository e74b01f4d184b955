import type { MediaFile, Pictures } from './types';

/** What the person chooses next; null when he changes his mind. */
export const next: { uri: string | null } = { uri: 'file:///picture.jpg' };
/** What he chooses next where several files are taken. */
export const nextFiles: { files: MediaFile[] } = { files: [] };
export const discarded: string[] = [];

export const pictures = {
  choose: async () => next.uri,
  take: async () => next.uri,
  chooseFiles: async () => nextFiles.files,
  discard: (uri) => void discarded.push(uri),
} satisfies Pictures;
