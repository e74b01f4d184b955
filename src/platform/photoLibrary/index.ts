import { File, Paths } from 'expo-file-system';
import { Album, Asset, requestPermissionsAsync } from 'expo-media-library';
import type { PhotoLibrary } from './types';

/** A data address as a file, which is what the library takes. */
function fileOf(address: string): File {
  const [, type = 'png', base64 = ''] = /^data:\w+\/(\w+);base64,(.*)$/s.exec(address) ?? [];
  const file = new File(Paths.cache, `${Date.now()}.${type}`);
  file.write(base64, { encoding: 'base64' });
  return file;
}

export const photoLibrary = {
  async save(address, album?) {
    // An album can only be found by who may read the library too.
    const { granted } = await requestPermissionsAsync(!album);
    if (!granted) throw new Error('The photo library was refused');
    const made = address.startsWith('data:') ? fileOf(address) : undefined;
    const file = made?.uri ?? address;
    try {
      const known = album ? await Album.get(album) : undefined;
      if (album && !known) await Album.create(album, [file]);
      else await Asset.create(file, known ?? undefined);
    } finally {
      made?.delete();
    }
  },
} satisfies PhotoLibrary;
