import { Directory, File, Paths } from 'expo-file-system';
import { manipulateAsync } from 'expo-image-manipulator';
import { launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { plainStorage } from '../storage';
import { chooseFiles, cutMiddle, pickWith } from './picking';
import type { Pictures } from './types';

/** Storage key of the time when the camera was opened. Only exists while it is open. */
const CAMERA_OPENED = 'cameraOpened';
/** The folder in which the camera saves its picture for the package, which deletes it when it has read it. */
const folder = new Directory(Paths.cache, 'ImagePicker');

/** The picture of a camera that was still open when the app was closed. The package can't return it any more. */
async function findLast(): Promise<File | undefined> {
  const opened = Number(await plainStorage.get(CAMERA_OPENED));
  if (!opened || !folder.exists) return;
  const timeOf = ({ modificationTime }: File) => modificationTime ?? 0;
  // Pictures that the user has chosen since then are also there.
  return folder
    .list()
    .filter((entry) => entry instanceof File)
    .filter((file) => file.size > 0 && timeOf(file) > opened)
    .sort((one, other) => timeOf(one) - timeOf(other))[0];
}

const takeNew = pickWith(launchCameraAsync);

export const pictures = {
  choose: pickWith(launchImageLibraryAsync),
  async take(size, confirmLast) {
    const last = await findLast();
    const usesLast = !!last && (await confirmLast());
    await plainStorage.set(CAMERA_OPENED, String(Date.now()));
    try {
      return await (usesLast ? cutMiddle(await manipulateAsync(last.uri), size) : takeNew(size));
    } finally {
      last?.delete();
      await plainStorage.remove(CAMERA_OPENED);
    }
  },
  chooseFiles,
  discard(uri) {
    const file = new File(uri);
    if (file.exists) file.delete();
  },
} satisfies Pictures;
