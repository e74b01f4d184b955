import { Directory, File, Paths } from 'expo-file-system';
import type { PlainStorage } from './types';

// One file a key: the caches of a large house are longer than what the phones' own key-value stores take.
const folder = new Directory(Paths.document, 'storage');
const fileOf = (key: string) => new File(folder, encodeURIComponent(key));
/** A text is written here first: when the phone stops meanwhile, the one before is still there. */
const nextOf = (key: string) => new File(folder, `${encodeURIComponent(key)}+`);

export const plainStorage = {
  get: (key) =>
    fileOf(key)
      .text()
      // The phone stopped just before the new text took the place of the old one.
      .catch(() => nextOf(key).text())
      .catch(() => null),
  async set(key, text) {
    folder.create({ intermediates: true, idempotent: true });
    const next = nextOf(key);
    next.write(text);
    await next.move(fileOf(key), { overwrite: true });
  },
  async remove(key) {
    for (const file of [nextOf(key), fileOf(key)]) if (file.exists) file.delete();
  },
  async keys() {
    if (!folder.exists) return [];
    const names = folder.list().map(({ name }) => decodeURIComponent(name.replace('+', '')));
    return [...new Set(names)];
  },
} satisfies PlainStorage;
