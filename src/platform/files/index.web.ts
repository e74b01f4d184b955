import type { DownloadOptions, Files } from './types';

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

/** The same answer, which tells how much of it has come. */
function counted(response: Response, onProgress: DownloadOptions['onProgress']): Response {
  if (!onProgress || !response.body) return response;
  const total = Number(response.headers.get('content-length') ?? 0);
  let received = 0;
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(piece, controller) {
      received += piece.length;
      onProgress(received, total);
      controller.enqueue(piece);
    },
  });
  return new Response(response.body.pipeThrough(counter), { headers: response.headers });
}

export const files = {
  async find(folder, name) {
    const response = await (await open(folder)).match(keyOf(name));
    return response ? addressOf(folder, name, response) : null;
  },
  async download(url, folder, name, { signal, onProgress } = {}) {
    const answer = await fetch(url, { signal });
    if (!answer.ok) throw new Error(`The server answers with ${answer.status}`);
    const response = counted(answer, onProgress);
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
