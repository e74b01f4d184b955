import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root, runTool } from '../run.mjs';
import type { Os } from './engine';

const packages = join(root, 'node_modules');
const read = (path: string) => JSON.parse(readFileSync(join(packages, path), 'utf8'));

/**
 * Tells which packages are installed in another line of versions than Expo's version of the app wants, wherever
 * they lie: a second copy that came along with another package would be built into the app.
 */
export function findWrongVersions() {
  const wanted: Record<string, string> = read('expo/bundledNativeModules.json');
  const installed: Record<string, { version: string }> = read('.package-lock.json').packages;
  return Object.entries(installed).flatMap(([path, { version }]) => {
    const range = wanted[path.split('node_modules/').at(-1) ?? ''];
    const numbers = range?.startsWith('^') ? 1 : 2;
    const line = (text: string) => text.replace(/^\D/, '').split('.', numbers).join('.');
    return range && line(version) !== line(range)
      ? [`${path} is ${version}, and has to be ${range}`]
      : [];
  });
}

/** As the builds read it: projects for Android, pods for iOS. */
interface LinkedPackage {
  projects?: { sourceDir: string; publication?: Record<string, string> }[];
  pods?: { podspecDir: string }[];
}

const isComplete = (publication: Record<string, string>) =>
  ['groupId', 'artifactId', 'version', 'repository'].every((field) => publication[field]);

/** The names under which the native modules of a package are found from the app. */
function namesIn(folder: string) {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(kt|swift)$/.test(file))
    .flatMap((file) => {
      const code = readFileSync(join(folder, file), 'utf8');
      // Written out, or as a constant of the same file.
      return [...code.matchAll(/^\s*Name\((?:"(\w+)"|(?:\w+\.)?(\w+))\)/gm)].map(
        ([, name, constant]) => name ?? RegExp(`\\b${constant} = "(\\w+)"`).exec(code)?.[1] ?? '',
      );
    });
}

/** Reads the list of native modules as the build of a phone's app does. */
export async function readModules(os: Os) {
  const platform = os === 'ios' ? 'apple' : os;
  const { output } = await runTool('expo-modules-autolinking', [
    ...['resolve', '--platform', platform, '--json'],
  ]);
  const linked: LinkedPackage[] = JSON.parse(output.slice(output.indexOf('{'))).modules;
  const faults = linked
    .flatMap(({ projects = [] }) => projects)
    .filter(({ publication }) => publication && !isComplete(publication))
    .map(({ publication }) => `Android's build cannot read ${JSON.stringify(publication)}`);
  const folders = linked.flatMap(({ projects = [], pods = [] }) => [
    ...projects.map(({ sourceDir }) => sourceDir),
    ...pods.map(({ podspecDir }) => podspecDir),
  ]);
  return { names: new Set(folders.flatMap(namesIn)), faults };
}
