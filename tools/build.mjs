import {
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { root, runTool } from './run.mjs';

const sources = [
  'src',
  'assets',
  'index.ts',
  'app.json',
  'package-lock.json',
  'babel.config.js',
  'metro.config.js',
].map((name) => join(root, name));
const dist = join(root, 'dist');
const stamp = join(dist, 'built-at');

/** Time of the last change in a file or folder, in ms. */
function changedAt(path) {
  if (!existsSync(path)) return 0;
  const { mtimeMs } = statSync(path);
  const inside = statSync(path).isDirectory() ? readdirSync(path) : [];
  return Math.max(mtimeMs, ...inside.map((name) => changedAt(join(path, name))));
}

export const isFresh = () =>
  existsSync(stamp) && Number(readFileSync(stamp, 'utf8')) > Math.max(...sources.map(changedAt));

/** Builds the app for the browser, unless nothing has changed since the last time. */
export async function buildWeb() {
  if (isFresh()) return { code: 0, output: '' };
  const startedAt = Date.now();
  const fresh = `${dist}.${process.pid}`;
  const result = await runTool('expo', ['export', '--platform', 'web', '--output-dir', fresh], {
    env: { CI: '1', EXPO_OFFLINE: '1' },
  });
  if (result.code === 0) {
    writeFileSync(join(fresh, 'built-at'), String(startedAt));
    // A simulator that is running never meets half a build.
    rmSync(dist, { recursive: true, force: true });
    renameSync(fresh, dist);
  }
  rmSync(fresh, { recursive: true, force: true });
  return result;
}
