// How checks are run and told, and those that take seconds: shared by npm test and npm run check.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { buildWeb } from './build.mjs';
import { root, run, runTool } from './run.mjs';

let passed = 0;
let failed = 0;

/** Runs one check and tells how it went; what it printed is only shown when it failed. */
export async function check(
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
    // with the first lines of why it had failed
    for (const told of result.output.match(/^Passed only .*(\n.+){1,3}$/gm) ?? [])
      console.log(`        ${told.replaceAll('\n', '\n        ')}`);
  }
  return counted.failed === 0;
}

/** The last line, and the end. */
export function finish() {
  console.log(`${passed} passed, ${failed} failed`);
  process.exit(failed ? 1 : 0);
}

const types = (project) => () => runTool('tsc', ['--noEmit', '--pretty', 'false', '-p', project]);

/** Tells whether there is a build to play on. */
export const checkBuild = () => check('web build', buildWeb);

/** All else that needs neither a test nor a browser, at once. */
export const checkCode = () =>
  Promise.all([
    check('format and lint', () => runTool('biome', ['check', '--error-on-warnings'])),
    check('layers', () => run(process.execPath, ['--import', 'tsx', 'tools/checkLayers.ts'])),
    check('types for the phone', types('tsconfig.json')),
    check('types for the browser', types('tsconfig.web.json')),
    check('types of simulator and tools', types('tsconfig.node.json')),
  ]);

/** Jest tells its numbers in a file. */
const report = join(root, 'node_modules', '.jest-report.json');

export function checkUnits(...args) {
  rmSync(report, { force: true });
  return check(
    'unit tests',
    () => runTool('jest', ['--silent', '--json', `--outputFile=${report}`, ...args]),
    ({ code }) => {
      const { numPassedTests, numFailedTests, numRuntimeErrorTestSuites } = JSON.parse(
        readFileSync(report, 'utf8'),
      );
      const broken = numFailedTests + numRuntimeErrorTestSuites;
      return { passed: numPassedTests, failed: broken || +(code !== 0) };
    },
  );
}

/** The stories end with a line of their own. */
export const checkStories = (name, ...args) =>
  check(
    name,
    () => run(process.execPath, ['--import', 'tsx', 'e2e/run.ts', ...args]),
    ({ code, output }) => {
      const [, good = 0, bad = 0] = /^(\d+) passed, (\d+) failed$/m.exec(output) ?? [];
      return { passed: Number(good), failed: Number(bad) || +(code !== 0) };
    },
  );
