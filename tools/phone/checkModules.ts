// node --import tsx tools/phone/checkModules.ts: whether the builds of both phones find one version of every
// native module, the one that this Expo wants, and can read it.
import { findWrongVersions, readModules } from './modules';

const lists = await Promise.all([readModules('android'), readModules('ios')]);
const faults = [...findWrongVersions(), ...lists.flatMap((list) => list.faults)];
for (const { names } of lists) console.log(`${names.size} native modules`);
for (const fault of faults) console.log(fault);
process.exit(faults.length ? 1 : 0);
