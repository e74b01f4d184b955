import type { IncomingMessage, ServerResponse } from 'node:http';
import type { World } from '../world';
import { cameraCloudAt } from './cameraCloud';
import { firmwareAt } from './firmware';
import { ownServers } from './ownServers';
import { pages } from './pages';
import { pictureAt } from './pictures';
import {
  type Answer,
  type Asked,
  Done,
  needsSignature,
  open,
  Plain,
  Refusal,
  type Requests,
  wordsFor,
} from './request';
import { api, services } from './services';
import { signatureOf } from './signature';
import { uploadedFile } from './uploads';

/** ms that a late address takes */
const LATE = 8000;

const UNKNOWN = 404;
const WRONG_SIGNATURE = 498;
const BROKEN = new Refusal({ en: 'Server error', vi: 'Lỗi máy chủ' }, 500);

const unknown = (path: string) =>
  new Refusal({ en: `Nothing answers to ${path}`, vi: `Chưa hỗ trợ ${path}` }, UNKNOWN);

/** Every request behind the address of this simulator. The API stands here without its address. */
const requests: Requests = {};
const add = (place: string, group: Requests) => {
  for (const [path, answer] of Object.entries(group)) requests[place + path] = answer;
};
add('v3/', api);
for (const [path, group = {}] of Object.values(services)) add(`services/${path}`, group);
for (const [path, answer] of Object.entries(pages)) requests[`pages/${path}`] = open(answer);

/** Files, and requests whose paths are never the same. */
const answerAt = (path: string): Answer | undefined => {
  const [place, ...rest] = path.split('/');
  if (place === 'images') return open(() => pictureAt(rest.join('/')));
  if (place === 'firmware') return open(() => firmwareAt(rest.join('/')));
  if (place === 'uploads') return open(({ world }) => uploadedFile(world, rest.join('/')));
  if (path.startsWith('services/camera-cloud/')) return cameraCloudAt(rest.slice(1));
};

async function read(request: IncomingMessage, query: URLSearchParams) {
  const fields: Record<string, string> = Object.fromEntries(query);
  const files: File[] = [];
  if (request.method !== 'POST') return { fields, files };
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  const type = request.headers['content-type'] ?? '';
  const body = Buffer.concat(parts);
  if (type.startsWith('application/json')) return { fields: JSON.parse(body.toString()), files };
  // A form carries a signature of its own; that of the address covers only the address.
  const form = await new Response(body, { headers: { 'content-type': type } }).formData();
  const sent: Record<string, string> = {};
  for (const [name, value] of form)
    if (typeof value === 'string') sent[name] = value;
    else {
      files.push(value);
      // what the app signs in place of a file
      sent[name] = '[object Object]';
    }
  return { fields: sent, files };
}

async function replyTo(path: string, asked: Asked): Promise<Plain | object> {
  try {
    const answer = requests[path] ?? answerAt(path);
    if (!answer) throw unknown(path);
    if (needsSignature(answer) && asked.fields.signature !== signatureOf(asked.fields))
      throw new Refusal(
        { en: `${path}: wrong signature`, vi: `${path}: sai chữ ký` },
        WRONG_SIGNATURE,
      );
    const data = await answer(asked);
    if (data instanceof Plain) return data;
    return data instanceof Done
      ? { status: true, data: data.data, message: wordsFor(asked, data.words) }
      : { status: true, data: data ?? null, message: '' };
  } catch (error) {
    const refusal = error instanceof Refusal ? error : BROKEN;
    const isFault = refusal === BROKEN || refusal.code === WRONG_SIGNATURE;
    const told = refusal === BROKEN ? `${path}: ${(error as Error).stack}` : refusal.message;
    if (isFault) asked.world.faults.push(told);
    if (isFault || refusal.code === UNKNOWN) asked.world.log(told);
    const { words, code } = refusal;
    return { status: false, data: null, message: wordsFor(asked, words), error_code: code };
  }
}

const send = (
  response: ServerResponse,
  type: string,
  body: string | Buffer,
  status = 200,
  keep = 'no-store',
) => void response.writeHead(status, { 'content-type': type, 'cache-control': keep }).end(body);

/** Answers a request to the maker's server or to a device's own; false when the path is none of theirs. */
export async function answerRequest(
  request: IncomingMessage,
  response: ServerResponse,
  world: World,
  url: URL,
): Promise<boolean> {
  const origin = `${url.origin}/`;
  const [, place = '', ...rest] = url.pathname.split('/');
  if (place === 'device') {
    const [ip = '', ...path] = rest;
    const { fields } = await read(request, url.searchParams);
    const reply = await ownServers(world).get(ip)?.(path.join('/'), fields);
    if (typeof reply === 'string') send(response, 'text/plain', reply);
    else if (reply) send(response, 'application/json', JSON.stringify(reply));
    else request.destroy();
    return true;
  }
  const isApi = place === 'main' || place === 'backup';
  if (!isApi && !['services', 'pages', 'uploads'].includes(place)) return false;

  const mood = isApi ? world.api[place] : 'well';
  if (mood === 'late') await new Promise((later) => setTimeout(later, LATE));
  if (mood === 'down') request.destroy();
  else if (mood === 'badGateway') send(response, 'text/html', '<h1>502 Bad Gateway</h1>', 502);
  else if (mood === 'notJson') send(response, 'text/html', '<h1>We will be back soon</h1>');
  else {
    const path = isApi ? rest.join('/') : url.pathname.slice(1);
    const { fields, files } = await read(request, url.searchParams);
    const bearer = request.headers.authorization?.replace(/^Bearer /, '');
    const reply = await replyTo(path, { world, origin, fields, files, bearer });
    // Icons and sceneries never change; the pictures that people send do.
    const keep = path.startsWith('images/') ? 'max-age=86400' : undefined;
    if (reply instanceof Plain) send(response, reply.type, reply.body, 200, keep);
    else send(response, 'application/json', JSON.stringify(reply));
  }
  return true;
}
