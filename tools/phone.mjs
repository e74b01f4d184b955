import { cpSync, existsSync, mkdirSync, rmSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { root, runTool } from './run.mjs';

// All of this lands in a folder that isn't committed.
const work = join(root, '.expo');
const env = { CI: '1', EXPO_OFFLINE: '1' };

const bundle = (platform) => () =>
  runTool(
    'expo',
    ['export', '--platform', platform, '--output-dir', join(work, 'bundles', platform)],
    { env },
  );

/** Must be of the same Expo version as the project. */
const TEMPLATE = 'expo-template-bare-minimum@56.0.37';

/**
 * Makes the native project from app.json. It works on a copy, since the generator also changes the
 * project's package.json.
 */
async function nativeAndroid() {
  const copy = join(work, 'native');
  rmSync(copy, { recursive: true, force: true });
  mkdirSync(copy, { recursive: true });
  for (const name of ['package.json', 'app.json', 'index.ts', 'assets'])
    if (existsSync(join(root, name)))
      cpSync(join(root, name), join(copy, name), { recursive: true });
  symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'));
  const result = await runTool(
    'expo',
    ['prebuild', copy, '--platform', 'android', '--no-install', '--template', TEMPLATE],
    { env: { CI: '1' } },
  );
  const isThere = existsSync(join(copy, 'android', 'app', 'build.gradle'));
  return { ...result, code: isThere ? result.code : 1 };
}

/** What the phones get, by name. */
export const buildPhones = {
  'Android bundle': bundle('android'),
  'iOS bundle': bundle('ios'),
  'native Android project': nativeAndroid,
};
