/**
 * Proves that each device family is one folder and one line: the app without it must still pass the type checker.
 * Takes the names of families; without any it tries them all.
 */
import {
  cpSync,
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { root, runTool } from './run.mjs';

const src = join(root, 'src');
const families = readdirSync(src).filter((folder) => existsSync(join(src, folder, 'families.ts')));

/** Copies the sources without a family, and checks them. Gives what the checker found. */
async function tryWithout(family: string): Promise<string> {
  const copy = mkdtempSync(join(tmpdir(), `without-${family}-`));
  try {
    for (const part of ['src', 'gallery', 'simulator', 'index.ts', 'tsconfig.json'])
      cpSync(join(root, part), join(copy, part), {
        recursive: true,
        filter: (path) => path !== join(src, family),
      });
    symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'));
    const list = join(copy, 'src', 'features.ts');
    const lines = readFileSync(list, 'utf8').split('\n');
    const name = lines
      .map((line) => /^import \{ (\w+) \} from '\.\/(.+)\/feature'/.exec(line))
      .find((found) => found?.[2] === family)?.[1];
    writeFileSync(list, lines.filter((line) => !new RegExp(`\\b${name}\\b`).test(line)).join('\n'));
    const { output } = await runTool('tsc', ['--noEmit', '--pretty', 'false', '-p', copy]);
    return output.trim();
  } finally {
    rmSync(copy, { recursive: true });
  }
}

const chosen = process.argv.slice(2);
const problems = await Promise.all(
  (chosen.length ? chosen : families).map(async (family) => {
    const found = await tryWithout(family);
    return found && `The app does not stand without ${family}/:\n${found}`;
  }),
);
for (const problem of problems) if (problem) console.error(problem);
process.exit(problems.some(Boolean) ? 1 : 0);
