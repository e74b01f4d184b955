import { Directory, File, Paths } from 'expo-file-system';
import type { Files } from './types';

const at = (folder: string, name: string) => new File(Paths.cache, folder, name);

export const files = {
  async find(folder, name) {
    const file = at(folder, name);
    return file.exists ? file.uri : null;
  },
  async download(url, folder, name, { signal, onProgress } = {}) {
    new Directory(Paths.cache, folder).create({ intermediates: true, idempotent: true });
    // Android leaves a partial file behind if a download is interrupted, so use a temporary name until it is complete.
    const part = at(folder, `${name}.part`);
    try {
      await File.downloadFileAsync(url, part, {
        idempotent: true,
        signal,
        onProgress: ({ bytesWritten, totalBytes }) => onProgress?.(bytesWritten, totalBytes),
      });
      const file = at(folder, name);
      await part.move(file, { overwrite: true });
      return file.uri;
    } catch (error) {
      if (part.exists) part.delete();
      throw error;
    }
  },
  async list(folder) {
    const directory = new Directory(Paths.cache, folder);
    if (!directory.exists) return [];
    return directory.list().flatMap((entry) => (entry instanceof File ? [entry.name] : []));
  },
  async remove(folder, name) {
    const file = at(folder, name);
    if (file.exists) file.delete();
  },
} satisfies Files;
