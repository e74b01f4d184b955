import { cpSync, existsSync, mkdirSync, rmSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { check } from './checks.mjs';
import { root, run, runTool } from './run.mjs';

// All of this lands in a folder that isn't committed.
const work = join(root, '.expo');

const runScript = (name, ...given) =>
  run(process.execPath, ['--import', 'tsx', join('tools', 'phone', name), ...given]);

/** As it can be read when something fails: the builds of the phones make it smaller. */
const bundles = () =>
  runTool(
    'expo',
    [
      ...['export', '--platform', 'android', '--platform', 'ios', '--no-bytecode', '--no-minify'],
      ...['--output-dir', join(work, 'bundles')],
    ],
    { env: { CI: '1', EXPO_OFFLINE: '1' } },
  );

/** Must be of the same Expo version as the project. */
const TEMPLATE = 'expo-template-bare-minimum@56.0.37';

/**
 * Makes the native projects from app.json. It works on a copy, since the generator also changes the project's
 * package.json.
 */
async function nativeProjects() {
  const copy = join(work, 'native');
  rmSync(copy, { recursive: true, force: true });
  mkdirSync(copy, { recursive: true });
  for (const name of ['package.json', 'app.json', 'index.ts', 'assets', 'modules'])
    if (existsSync(join(root, name)))
      cpSync(join(root, name), join(copy, name), { recursive: true });
  symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'));
  const result = await runTool('expo', ['prebuild', copy, '--no-install', '--template', TEMPLATE], {
    env: { CI: '1' },
  });
  const isThere = ['android/app/build.gradle', 'ios/Podfile'].every((file) =>
    existsSync(join(copy, file)),
  );
  return { ...result, code: isThere ? result.code : 1 };
}

// "deaf" is for people to read: a house that is loaded anew meanwhile shows there too.
const guests = {
  nothing: 'a guest without any right moves nothing',
  all: 'a guest who may control the house moves every kind of device',
};

/** The kinds of devices are shared out among several phones. */
async function pressAsGuest(way) {
  const phones = ['1/3', '2/3', '3/3'].map((part) => runScript('guest.ts', way, part));
  const results = await Promise.all(phones);
  return {
    code: Math.max(...results.map(({ code }) => code)),
    output: results.map(({ output }) => output).join('\n'),
  };
}

/** Builds what the phones get as far as it can be done without the SDKs of their makers, and uses it. */
export async function checkPhones() {
  const [isBuilt] = await Promise.all([
    check('bundles of the phones', bundles),
    check('native projects of the phones', nativeProjects),
    check('native modules of the phones', () => runScript('checkModules.ts')),
  ]);
  if (isBuilt)
    await Promise.all([
      ...['android', 'ios'].map((os) => check(`the app on ${os}`, () => runScript('play.ts', os))),
      ...Object.entries(guests).map(([way, name]) => check(name, () => pressAsGuest(way))),
    ]);
}
