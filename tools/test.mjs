// npm test: everything that can be checked on a machine with nothing but Node.js and the package registry.
// With --phone it also builds what the phones get, and uses it.
import { constants, setPriority } from 'node:os';
import { theBrowser } from './browser.mjs';
import { check, checkBuild, checkCode, checkStories, checkUnits, finish } from './checks.mjs';
import { install } from './install.mjs';
import { checkPhones } from './phone.mjs';
import { run } from './run.mjs';

const BEHIND = constants.priority.PRIORITY_BELOW_NORMAL;

// Another one at every run, so that each finds what the last one did not. Given from outside, it is the same again.
process.env.SEED ??= String(1 + Math.floor(Math.random() * 1_000_000));
console.log(`The tests with strange input begin with SEED=${process.env.SEED}.`);

await install();
const code = checkCode();
const [isBuilt] = await Promise.all([checkBuild(), theBrowser()]);
// Whoever taps often waits, and so does much of the rest: side by side they leave no processor idle. The phones, whose
// guests press against the clock, come last.
const stories = isBuilt && checkStories('stories in the browser');
// Two players are enough for them: each one first compiles the whole large build.
await checkStories(
  'stories in which errors of React count',
  ...['--development', '--players', '2', 'home'],
);
// The others take what the players leave them, who would come late.
setPriority(BEHIND);
await check('pictures of every part', () => run(process.execPath, ['gallery/pictures.mjs']));
await check('the app without each family of devices', () =>
  run(process.execPath, ['--import', 'tsx', 'tools/checkFamilies.ts']),
);
// With as many workers as there are processors, which first compile all, they would delay the players.
await checkUnits('--maxWorkers=3');
await Promise.all([code, stories]);
if (process.argv.includes('--phone')) await checkPhones();
finish();
