import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root, run } from './run.mjs';

function read(path) {
  try {
    return JSON.parse(readFileSync(join(root, path), 'utf8')).packages;
  } catch {
    return {};
  }
}

/** True when every package stands in node_modules in the version that the lock file names. */
function isInstalled() {
  const wanted = read('package-lock.json');
  const present = read('node_modules/.package-lock.json');
  return Object.entries(wanted).every(
    ([path, { version, optional }]) =>
      path === '' || present[path]?.version === version || (optional && !present[path]),
  );
}

export async function install() {
  if (isInstalled()) return;
  console.log('Installing packages ...');
  const { code, output } = await run('npm', ['ci', '--no-audit', '--no-fund']);
  if (code === 0) return;
  console.error(output);
  process.exit(1);
}
