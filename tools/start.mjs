// npm start: installs what is missing, builds the app when it has changed and opens a house to try it on.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { buildWeb, isFresh } from './build.mjs';
import { install } from './install.mjs';
import { root } from './run.mjs';

await install();
if (!isFresh()) console.log('Building the app ...');
const { code, output } = await buildWeb();
if (code !== 0) {
  console.error(output);
  process.exit(1);
}
const simulator = spawn(
  process.execPath,
  ['--import', 'tsx', join(root, 'simulator', 'main.ts'), ...process.argv.slice(2)],
  { cwd: root, stdio: 'inherit' },
);
simulator.on('exit', (exitCode) => process.exit(exitCode ?? 0));
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => simulator.kill(signal));
