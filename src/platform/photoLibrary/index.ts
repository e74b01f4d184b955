import { requireOptionalNativeModule } from 'expo';
import { File, Paths } from 'expo-file-system';
import type { PhotoLibrary } from './types';

/** The part of `expo-media-library` that is used here. */
interface MediaLibrary {
  requestPermissionsAsync(writeOnly: boolean): Promise<{ granted: boolean }>;
  Asset: { create(file: string, album?: object): Promise<object> };
  Album: {
    get(title: string): Promise<object | null>;
    create(title: string, files: string[]): Promise<object>;
  };
}
const library = requireOptionalNativeModule<MediaLibrary>('ExpoMediaLibraryNext');

/** A data address as a file, which is what the library takes. */
function fileOf(address: string): File {
  const [, type = 'png', base64 = ''] = /^data:\w+\/(\w+);base64,(.*)$/s.exec(address) ?? [];
  const file = new File(Paths.cache, `${Date.now()}.${type}`);
  file.write(base64, { encoding: 'base64' });
  return file;
}

export const photoLibrary = {
  async save(address, album?) {
    if (!library) throw new Error('This build has no photo library');
    // An album can only be found by who may read the library too.
    const { granted } = await library.requestPermissionsAsync(!album);
    if (!granted) throw new Error('The photo library was refused');
    const made = address.startsWith('data:') ? fileOf(address) : undefined;
    const file = made?.uri ?? address;
    try {
      const known = album ? await library.Album.get(album) : undefined;
      if (album && !known) await library.Album.create(album, [file]);
      else await library.Asset.create(file, known ?? undefined);
    } finally {
      made?.delete();
    }
  },
} satisfies PhotoLibrary;
