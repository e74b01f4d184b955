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

const place = (name) => join(root, name);

const app = {
  dist: place('dist'),
  sources: [
    'src',
    'assets',
    'index.ts',
    'app.json',
    'package-lock.json',
    'babel.config.js',
    'metro.config.js',
  ].map(place),
};
const gallery = {
  dist: place('gallery/dist'),
  sources: [...app.sources, place('gallery')],
  env: { GALLERY: '1' },
};

const stampOf = (dist) => join(dist, 'built-at');

/** Time of the last change in a file or folder, in ms; what was built there does not count. */
function changedAt(path) {
  if (!existsSync(path)) return 0;
  const { mtimeMs } = statSync(path);
  if (!statSync(path).isDirectory()) return mtimeMs;
  const inside = readdirSync(path).filter((name) => !name.startsWith('dist'));
  return Math.max(0, ...inside.map((name) => changedAt(join(path, name))));
}

export const isFresh = ({ dist, sources } = app) =>
  existsSync(stampOf(dist)) &&
  Number(readFileSync(stampOf(dist), 'utf8')) > Math.max(...sources.map(changedAt));

/** Builds for the browser, unless nothing has changed since the last time. */
async function build(target) {
  if (isFresh(target)) return { code: 0, output: '' };
  const { dist, env } = target;
  const startedAt = Date.now();
  const fresh = `${dist}.${process.pid}`;
  const result = await runTool('expo', ['export', '--platform', 'web', '--output-dir', fresh], {
    env: { CI: '1', EXPO_OFFLINE: '1', ...env },
  });
  if (result.code === 0) {
    writeFileSync(stampOf(fresh), String(startedAt));
    // A simulator that is running never meets half a build.
    rmSync(dist, { recursive: true, force: true });
    renameSync(fresh, dist);
  }
  rmSync(fresh, { recursive: true, force: true });
  return result;
}

export const buildWeb = () => build(app);
/** The page that shows every part of the screens (gallery/). */
export const buildGallery = () => build(gallery);
