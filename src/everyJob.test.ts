import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { reportRefusal } from './app/outbox/dialogs';
import { features } from './features';

const folder = join(__dirname, '..', 'e2e', 'changes');

test('the end-to-end tests inject faults into every step of every job type', () => {
  const tested = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'utf8'));
  const names = features.flatMap(({ jobs = [] }) => jobs.map(({ name }) => name));
  expect(new Set(names).size).toBe(names.length);
  const isMissing = (name: string) => !new RegExp(`^  ${name}: `, 'm').test(tested.join('\n'));
  // It only opens a dialog.
  expect(names.filter(isMissing)).toEqual([reportRefusal.name]);
});

test('every job type is listed in a manifest, without which it would never run', () => {
  const sources = readdirSync(__dirname, { recursive: true, encoding: 'utf8' })
    .filter((name) => /\.tsx?$/.test(name) && !name.includes('.test.'))
    .map((name) => readFileSync(join(__dirname, name), 'utf8'));
  const declared = sources.flatMap((code) =>
    [...code.matchAll(/: JobType<.*> = \{\s+name: '(\w+)'/g)].map(([, name]) => name),
  );
  const listed = features.flatMap(({ jobs = [] }) => jobs.map(({ name }) => name));
  expect(declared.length).toBeGreaterThan(15);
  expect(declared.filter((name = '') => !listed.includes(name))).toEqual([]);
});
