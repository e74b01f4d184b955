import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { type Change, everyStep } from '../everyStep';
import type { Stories } from '../story';

// Each file in e2e/changes belongs to one feature. Its `changes` contain an entry for each job type of that feature.
const folder = join(import.meta.dirname, '..', 'changes');
const files: { changes: Record<string, Change> }[] = await Promise.all(
  readdirSync(folder).map((file) => import(pathToFileURL(join(folder, file)).href)),
);

export const stories: Stories = Object.assign(
  {},
  ...files
    .flatMap(({ changes }) => Object.entries(changes))
    .map(([title, change]) => everyStep(title, change)),
);
