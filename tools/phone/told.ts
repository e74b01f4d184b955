// node --import tsx tools/phone/told.ts: a guest who may control the house presses all that there is about a device of
// every kind, while the devices hear questions only. None may be shown as if it had followed.

import { ALL, pressAll } from './press';

const { count, kinds, lies, failures } = await pressAll({ permission: ALL, isDeaf: true });
console.log(`${count} buttons, switches and sliders of ${kinds.length} kinds were pressed.`);
for (const fault of [...lies, ...failures]) console.log(fault);
process.exit(lies.length + failures.length ? 1 : 0);
