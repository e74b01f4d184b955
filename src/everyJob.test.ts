import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { features } from './features';

const folder = join(__dirname, '..', 'e2e', 'changes');

test('the end-to-end tests inject faults into every step of every job type', () => {
  const tested = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'utf8'));
  const names = features.flatMap(({ jobs = [] }) => jobs.map(({ name }) => name));
  expect(new Set(names).size).toBe(names.length);
  expect(names.filter((name) => !new RegExp(`^  ${name}: `, 'm').test(tested.join('\n')))).toEqual(
    [],
  );
});
