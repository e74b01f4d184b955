import type { TextKey } from '../../app/texts/translate';

/** What triggered a picture. The keys are the letters that follow the first "[" in the file names. */
const kinds: Record<string, TextKey> = {
  A: 'camera.fileAlarm',
  M: 'camera.fileDetection',
  R: 'camera.fileNormal',
  H: 'camera.fileRemote',
  K: 'camera.fileKey',
  B: 'camera.fileDelay',
  L: 'camera.fileSeries',
};

export function getVizoStrFileType(name: string): TextKey {
  const letter = name.charAt(name.indexOf('[', 1) + 1);
  return name.includes('[', 1) && Object.hasOwn(kinds, letter)
    ? (kinds[letter] as TextKey)
    : 'camera.fileAll';
}

/** The time in a file name, without the folder (seven characters) and the tags at the end. */
export const pictureTitle = (name: string) =>
  name.includes('[') ? name.slice(7, name.indexOf('[')).replaceAll('.', ':') : name.slice(0, 7);
