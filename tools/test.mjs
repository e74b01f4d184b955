// npm test: everything that can be checked on a machine with nothing but Node.js and the package registry.
// With --phone it also builds what the phones get, and uses it.
import { check, checkCode, checkStories, checkUnits, finish } from './checks.mjs';
import { install } from './install.mjs';
import { checkPhones } from './phone.mjs';
import { run } from './run.mjs';

await install();
const isBuilt = await checkCode();
await check('the app without each family of devices', () =>
  run(process.execPath, ['--import', 'tsx', 'tools/checkFamilies.ts']),
);
await checkUnits();
if (isBuilt) await checkStories('stories in the browser');
await checkStories('stories in which errors of React count', '--development', 'home');
await check('pictures of every part', () => run(process.execPath, ['gallery/pictures.mjs']));
if (process.argv.includes('--phone')) await checkPhones();
finish();
