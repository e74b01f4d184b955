import type { IncomingMessage, ServerResponse } from 'node:http';
import type { World } from '../world';
import { account } from './account';
import { houses } from './houses';
import { type Asked, Done, Refusal, type Requests } from './request';
import { signatureOf } from './signature';
import { start } from './start';

/** One line for each group of requests. */
const requests: Requests = { ...account, ...houses, ...start };

const LATE = 8000;

async function bodyOf(request: IncomingMessage) {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  return Buffer.concat(parts);
}

async function readFields(request: IncomingMessage, query: URLSearchParams) {
  if (request.method !== 'POST') return { fields: Object.fromEntries(query), files: [] };
  const body = new Response(await bodyOf(request), {
    headers: { 'content-type': request.headers['content-type'] ?? '' },
  });
  const fields: Record<string, string> = {};
  const files: File[] = [];
  for (const [name, value] of await body.formData())
    if (typeof value === 'string') fields[name] = value;
    else files.push(value);
  return { fields, files };
}

async function replyTo(path: string, asked: Asked) {
  if (asked.fields.signature !== signatureOf(asked.fields))
    throw new Refusal(`The signature of ${path} is wrong`, 498);
  const answer = requests[path];
  if (!answer) throw new Refusal(`This simulator does not know ${path}`, 404);
  return answer(asked);
}

const send = (response: ServerResponse, status: number, type: string, body: string) =>
  response.writeHead(status, { 'content-type': type, 'cache-control': 'no-store' }).end(body);

/** Answers a request to the maker's API at its main or its backup address. */
export async function answerApi(
  request: IncomingMessage,
  response: ServerResponse,
  at: { world: World; address: 'main' | 'backup'; path: string; origin: string },
) {
  const { world, address, origin } = at;
  const mood = world.api[address];
  if (mood === 'down') return request.destroy();
  if (mood === 'badGateway')
    return send(response, 502, 'text/html', '<html><h1>502 Bad Gateway</h1></html>');
  if (mood === 'notJson') return send(response, 200, 'text/html', '<html>Maintenance</html>');
  if (mood === 'late') await new Promise((later) => setTimeout(later, LATE));

  const url = new URL(at.path, origin);
  const path = url.pathname.replace(/^\/v3\//, '');
  let reply: object;
  try {
    const read = await readFields(request, url.searchParams);
    const data = await replyTo(path, { world, origin, ...read });
    reply =
      data instanceof Done
        ? { status: true, data: data.data, message: data.message }
        : { status: true, data: data ?? null, message: '' };
  } catch (error) {
    if (!(error instanceof Refusal)) console.error(`${path}:`, error);
    const { message, code = 500 } = error as Refusal;
    if (code === 404 || code === 498) console.warn(message);
    reply = { status: false, data: null, message, error_code: code };
  }
  send(response, 200, 'application/json', JSON.stringify(reply));
}
