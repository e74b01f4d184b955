/**
 * Keeps the folders of `src/` in their order: each imports only from those on its left, and no two
 * features import each other in a circle. Type-only imports are free.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

const layers = ['platform', 'app', 'device', 'bluetooth', 'components'];
const root = join(import.meta.dirname, '..', 'src');

const files = readdirSync(root, { recursive: true, encoding: 'utf8' }).filter(
  (name) => /\.tsx?$/.test(name) && !/\.test\.tsx?$/.test(name) && name.includes('/'),
);

const folderOf = (path: string) => path.split('/')[0] ?? '';
const level = (folder: string) => {
  const index = layers.indexOf(folder);
  return index < 0 ? layers.length : index;
};

const problems: string[] = [];
const uses = new Map<string, Set<string>>();
for (const name of files) {
  const from = folderOf(name);
  const source = readFileSync(join(root, name), 'utf8');
  const imports = source.matchAll(
    /^\s*(?:import|export)(?!\s+type\b)[^'"]*?from\s+['"](\.[^'"]+)['"]|\bimport\(\s*['"](\.[^'"]+)['"]/gm,
  );
  for (const [, fixed, onDemand] of imports) {
    const target = relative(root, join(root, dirname(name), fixed ?? onDemand ?? ''));
    const to = folderOf(target);
    if (to === from) continue;
    if (!target.includes('/')) problems.push(`${name} imports ${target}: only the entry reads it`);
    else if (level(to) > level(from))
      problems.push(`${name} imports ${target}: it lies to its right`);
    else if (level(to) === layers.length) uses.set(from, (uses.get(from) ?? new Set()).add(to));
  }
}

function findCircle(feature: string, path: string[]): string[] | undefined {
  if (path.includes(feature)) return [...path.slice(path.indexOf(feature)), feature];
  for (const next of uses.get(feature) ?? []) {
    const circle = findCircle(next, [...path, feature]);
    if (circle) return circle;
  }
}
for (const feature of uses.keys()) {
  const circle = findCircle(feature, []);
  if (circle) {
    problems.push(`features import each other in a circle: ${circle.join(' -> ')}`);
    break;
  }
}

for (const problem of problems) console.error(problem);
process.exit(problems.length ? 1 : 0);
