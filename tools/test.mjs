// npm test: everything that can be checked on a machine with nothing but Node.js and the package registry.
// With --phone it also builds what the phones get.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { buildWeb } from './build.mjs';
import { install } from './install.mjs';
import { buildPhones } from './phone.mjs';
import { root, run, runTool } from './run.mjs';

let passed = 0;
let failed = 0;

/** Runs one check and tells how it went; what it printed is only shown when it failed. */
async function check(
  name,
  act,
  count = ({ code }) => ({ passed: +(code === 0), failed: +(code !== 0) }),
) {
  const startedAt = Date.now();
  const result = await act();
  const counted = count(result);
  passed += counted.passed;
  failed += counted.failed;
  const seconds = ((Date.now() - startedAt) / 1000).toFixed(0);
  if (counted.failed) console.log(`\nFAILED  ${name} (${seconds} s)\n${result.output}`);
  else {
    console.log(`ok      ${name} (${seconds} s)`);
    for (const line of result.output.match(/^Passed only .*$/gm) ?? [])
      console.log(`        ${line}`);
  }
  return counted.failed === 0;
}

const types = (project) => () => runTool('tsc', ['--noEmit', '--pretty', 'false', '-p', project]);

/** Jest tells its numbers in a file. */
const report = join(root, 'node_modules', '.jest-report.json');
function countJest({ code }) {
  const { numPassedTests, numFailedTests, numRuntimeErrorTestSuites } = JSON.parse(
    readFileSync(report, 'utf8'),
  );
  const broken = numFailedTests + numRuntimeErrorTestSuites;
  return { passed: numPassedTests, failed: broken || +(code !== 0) };
}

/** The stories end with a line of their own. */
function countStories({ code, output }) {
  const [, good = 0, bad = 0] = /^(\d+) passed, (\d+) failed$/m.exec(output) ?? [];
  return { passed: Number(good), failed: Number(bad) || +(code !== 0) };
}

await install();
rmSync(report, { force: true });
const [isBuilt] = await Promise.all([
  check('web build', buildWeb),
  check('format and lint', () => runTool('biome', ['check', '--error-on-warnings'])),
  check('layers', () => run(process.execPath, ['--import', 'tsx', 'tools/checkLayers.ts'])),
  check('types for the phone', types('tsconfig.json')),
  check('types for the browser', types('tsconfig.web.json')),
  check('types of simulator and tools', types('tsconfig.node.json')),
]);
await check(
  'unit tests',
  () => runTool('jest', ['--silent', '--json', `--outputFile=${report}`]),
  countJest,
);
if (isBuilt)
  await check(
    'stories in the browser',
    () => run(process.execPath, ['--import', 'tsx', 'e2e/run.ts']),
    countStories,
  );
await check('pictures of every part', () => run(process.execPath, ['gallery/pictures.mjs']));
if (process.argv.includes('--phone'))
  for (const [name, build] of Object.entries(buildPhones)) await check(name, build);

console.log(`${passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);
