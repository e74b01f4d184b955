// npm run check: what can be said within a minute of what has changed since it left the main branch: the code,
// the unit tests nearest to it, and the stories in which people see it. npm test says the rest.
import { dirname, join, relative } from 'node:path';
import { changedFiles } from './changed.mjs';
import { checkBuild, checkCode, checkStories, checkUnits, finish } from './checks.mjs';
import { install } from './install.mjs';
import { root, runTool } from './run.mjs';

/** unit test files, of which a minute has room for so many */
const MOST = 40;

await install();
const changed = await changedFiles();
const [isBuilt] = await Promise.all([checkBuild(), checkCode()]);

/** How many folders lie between two files. */
function distance(one, other) {
  const [from, to] = [one, other].map((path) => dirname(path).split('/'));
  const shared = from.findIndex((folder, level) => folder !== to[level]);
  return shared < 0 ? to.length - from.length : from.length - shared + to.length - shared;
}
const listed = await runTool('jest', ['--listTests', '--findRelatedTests', ...changed]);
const tests = listed.output
  .split('\n')
  .filter((line) => /\.test\.tsx?$/.test(line))
  .map((path) => relative(root, path))
  .map((path) => ({ path, far: Math.min(...changed.map((file) => distance(file, path))) }))
  .sort((one, other) => one.far - other.far)
  .map(({ path }) => join(root, path));
if (tests.length > MOST)
  console.log(`        ${tests.length} files of unit tests hang on this: the nearest ${MOST} run`);
if (tests.length) await checkUnits('--runTestsByPath', ...tests.slice(0, MOST));
if (isBuilt) await checkStories('stories that show it', '--changed');
finish();
