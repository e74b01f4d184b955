import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ApiUrlTable, getBaseApi, isChange } from './app/server/urls';
import { settings } from './app/settings';

/** Changes that no screen shows, or that users see only in another way. All others need a line in a table. */
const unseen: readonly string[] = [];

test.failing('every change is tried with every fault of the network', () => {
  const { setBaseUrl: _, ...builders } = ApiUrlTable;
  const places = [getBaseApi(), ...Object.values(settings.services)];
  const paths = Object.values(builders as Record<string, (...values: never[]) => unknown>)
    .map((build) => String(build(...(['1', '2', '3'] as never[]))).split('?')[0] ?? '')
    .filter((url) => places.some((place) => url.startsWith(place)) && isChange(url))
    .map((url) => url.split('/').slice(-2).join('/'));
  const tables = readdirSync(__dirname, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('/everyChange.test.ts'))
    .map((name) => readFileSync(join(__dirname, name), 'utf8'))
    .join('\n');
  const isTried = (path: string) => tables.includes(`'${path}'`) || tables.includes(`'${path}: `);
  const forgotten = [...new Set(paths)].filter((path) => !isTried(path) && !unseen.includes(path));
  expect(forgotten).toEqual([]);
});
