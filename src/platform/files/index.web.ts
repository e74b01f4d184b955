import type { Files } from './types';

// The browser's own store for downloads; an address made from it lives as long as the page.
const open = (folder: string) => caches.open(`files.${folder}`);
const keyOf = (name: string) => `/${encodeURIComponent(name)}`;
const addresses = new Map<string, string>();

async function addressOf(folder: string, name: string, response: Response) {
  const path = `${folder}/${name}`;
  const address = addresses.get(path) ?? URL.createObjectURL(await response.blob());
  addresses.set(path, address);
  return address;
}

export const files = {
  async find(folder, name) {
    const response = await (await open(folder)).match(keyOf(name));
    return response ? addressOf(folder, name, response) : null;
  },
  async download(url, folder, name) {
    const response = await fetch(url);
    if (!response.ok) throw new Error(`The server answers with ${response.status}`);
    await (await open(folder)).put(keyOf(name), response.clone());
    return addressOf(folder, name, response);
  },
  async list(folder) {
    const requests = await (await open(folder)).keys();
    return requests.map(({ url }) => decodeURIComponent(new URL(url).pathname.slice(1)));
  },
  async remove(folder, name) {
    await (await open(folder)).delete(keyOf(name));
    const address = addresses.get(`${folder}/${name}`);
    if (address) URL.revokeObjectURL(address);
    addresses.delete(`${folder}/${name}`);
  },
} satisfies Files;
