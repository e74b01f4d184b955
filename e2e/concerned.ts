import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Story } from './story';

const root = join(import.meta.dirname, '..');
const src = join(root, 'src');

/** The app's texts in English by their keys. */
async function readTexts(): Promise<Map<string, string>> {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).filter((path) =>
    path.endsWith(join('texts', 'en.ts')),
  );
  const tables = await Promise.all(files.map(async (path) => (await import(join(src, path))).en));
  return new Map(tables.flatMap((table) => Object.entries<string>(table)));
}

const literals = (code: string) =>
  new Set([...code.matchAll(/'([^'\n]+)'|"([^"\n]+)"/g)].map(([, one, two]) => one ?? two ?? ''));

const codeIn = (path: string) => readFileSync(join(root, path), 'utf8');

/** The texts that people see of some files, and how near these are: those of their folders count less. */
function textsNear(changed: string[], texts: Map<string, string>): Map<string, number> {
  const sources = changed.filter((path) => /^src\/.*(?<!\.test)\.tsx?$/.test(path));
  const folders = new Set(sources.map((path) => path.split('/')[1] ?? ''));
  const around = [...folders]
    .filter((folder) => !folder.includes('.'))
    .flatMap((folder) =>
      readdirSync(join(src, folder), { recursive: true, encoding: 'utf8' })
        .filter((name) => /(?<!\.test)\.tsx$/.test(name))
        .map((name) => join('src', folder, name)),
    );
  const near = new Map<string, number>();
  for (const [paths, weight] of [
    [around, 0.2],
    [sources, 1],
  ] as const)
    for (const path of paths)
      for (const word of literals(codeIn(path))) near.set(texts.get(word) ?? '', weight);
  return near;
}

/**
 * The stories in which people most likely meet what has changed: those that name its texts, rare ones
 * first; and those of a changed file of stories.
 */
export async function concerned(
  stories: Map<string, Story & { file: string }>,
  changed: string[],
  most: number,
): Promise<string[]> {
  const shown = textsNear(changed, await readTexts());
  const said = [...stories].map(([title, { run, file }]) => ({
    title,
    isOwn: changed.includes(`e2e/stories/${file}.ts`),
    words: [...literals(String(run))].filter((word) => shown.has(word)),
  }));
  const known = new Map<string, number>();
  for (const { words } of said)
    for (const word of words) known.set(word, (known.get(word) ?? 0) + 1);
  const ranked = said
    .map(({ title, isOwn, words }) => ({
      title,
      weight: words.reduce(
        (sum, word) => sum + (shown.get(word) ?? 0) / (known.get(word) ?? 1),
        +isOwn,
      ),
    }))
    .filter(({ weight }) => weight > 0)
    .sort((one, other) => other.weight - one.weight)
    .map(({ title }) => title);
  // What no screen shows of its own shows in the home.
  const atHome = [...stories.keys()].filter((title) => stories.get(title)?.file === 'home');
  const isApp = changed.some((path) => path.startsWith('src/'));
  return (ranked.length || !isApp ? ranked : atHome).slice(0, most);
}
