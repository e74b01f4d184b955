/**
 * Keeps the folders of `src/` in their order: each imports only from those on its left, types included, and no two
 * features import each other in a circle. A folder with `families.ts` at its top is a family of devices: nothing but
 * `features.ts` knows it, nor asks whether a device is of one of its kinds. Tests may install any feature, but import no
 * family either.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

const layers = ['platform', 'app', 'device', 'bluetooth', 'components'];
const root = join(import.meta.dirname, '..', 'src');

const files = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter(
  (name) => /\.tsx?$/.test(name) && name.includes('/'),
);

const folderOf = (path: string) => path.split('/')[0] ?? '';
const isFamily = (folder: string) => existsSync(join(root, folder, 'families.ts'));
const level = (folder: string) => {
  const index = layers.indexOf(folder);
  if (index >= 0) return index;
  return isFamily(folder) ? layers.length + 1 : layers.length;
};
const isTest = (name: string) => /\.test\.tsx?$/.test(name);

/** A question about one kind. Those of gateways belong to the device layer, and the test bench of staff knows each. */
const namesKind = /(?:[!=]==\s*|includes\()(?:kinds?\.)?(ROOT_TYPE_(?!GATEWAY)\w+)/;
const mayNameKinds = (name: string) =>
  isFamily(folderOf(name)) || folderOf(name) === 'staff' || isTest(name);

const problems: string[] = [];
/** Which features a feature imports, each with the first import. */
const uses = new Map<string, Map<string, string>>();
const imports =
  /^\s*(?:import|export)\b[^'";]*?from\s+['"](\.[^'"]+)['"]|\bimport\(\s*['"](\.[^'"]+)['"]|^import\s+['"](\.[^'"]+)['"]/gm;

/** What is wrong with an import from another folder, if anything. */
function faultOf(name: string, target: string): string | undefined {
  const [from, to] = [folderOf(name), folderOf(target)];
  if (!target.includes('/')) {
    // The manifests of features are written in its terms.
    if (isTest(name) || (target === 'feature' && level(from) >= layers.length)) return;
    return 'only the entry reads it';
  }
  if (isFamily(to))
    return `${to}/ is a family of devices, which only its own definition speaks for`;
  if (!isTest(name) && level(to) > level(from)) return 'it lies to its right';
}

for (const name of files) {
  const from = folderOf(name);
  const code = readFileSync(join(root, name), 'utf8');
  const asked = mayNameKinds(name) ? undefined : namesKind.exec(code)?.[1];
  if (asked) problems.push(`${name} asks for ${asked}: what differs by kind stands in its row`);
  for (const [, ...specifiers] of code.matchAll(imports)) {
    const target = relative(root, join(root, dirname(name), specifiers.find(Boolean) ?? ''));
    const to = folderOf(target);
    if (to === from) continue;
    const line = `${name} imports ${target}`;
    const fault = faultOf(name, target);
    if (fault) problems.push(`${line}: ${fault}`);
    else if (!isTest(name) && level(to) === layers.length) {
      const used = uses.get(from) ?? new Map();
      uses.set(from, used.set(to, used.get(to) ?? line));
    }
  }
}

function findCircle(feature: string, path: string[]): string[] | undefined {
  if (path.includes(feature)) return [...path.slice(path.indexOf(feature)), feature];
  for (const next of uses.get(feature)?.keys() ?? []) {
    const circle = findCircle(next, [...path, feature]);
    if (circle) return circle;
  }
}
for (const feature of uses.keys()) {
  const circle = findCircle(feature, []);
  if (!circle) continue;
  const steps = circle.slice(1).map((to, at) => uses.get(circle[at] ?? '')?.get(to));
  problems.push(`features import each other in a circle:\n  ${steps.join('\n  ')}`);
  break;
}

for (const problem of problems) console.error(problem);
process.exit(problems.length ? 1 : 0);
