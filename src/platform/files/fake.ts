import type { Files } from './types';

/** Downloaded files by folder and name: "avatars/1.jpg". */
export const kept = new Set<string>();
/** `asked`: all requested URLs. `missing`: URLs that return 404. */
export const server = { asked: [] as string[], missing: new Set<string>() };

const addressOf = (folder: string, name: string) => `file:///cache/${folder}/${name}`;

export const files = {
  find: async (folder, name) => (kept.has(`${folder}/${name}`) ? addressOf(folder, name) : null),
  async download(url, folder, name) {
    server.asked.push(url);
    if (server.missing.has(url)) throw new Error('404');
    kept.add(`${folder}/${name}`);
    return addressOf(folder, name);
  },
  list: async (folder) =>
    [...kept].flatMap((path) =>
      path.startsWith(`${folder}/`) ? [path.slice(folder.length + 1)] : [],
    ),
  remove: async (folder, name) => void kept.delete(`${folder}/${name}`),
} satisfies Files;
