import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { type Change, everyStep } from '../everyStep';
import type { Stories } from '../story';

// Each file of e2e/changes exports a change for every job type of a feature, by the name of the type.
const folder = join(import.meta.dirname, '..', 'changes');
const files: { changes: Record<string, Change> }[] = await Promise.all(
  readdirSync(folder).map((file) => import(join(folder, file))),
);

export const stories: Stories = Object.assign(
  {},
  ...files
    .flatMap(({ changes }) => Object.entries(changes))
    .map(([title, change]) => everyStep(title, change)),
);
