// node --import tsx tools/phone/guest.ts nothing: somebody who may do nothing in the house presses all that there is
// about a device of every kind, and none may change by that. With "all" he may control them, and shows that pressing
// moves them. With "deaf" he may too, but the devices hear questions only: none may be shown as if it had followed. "nothing 2/3" takes the second third of the kinds.

import { ALL, NOTHING, pressAll } from './press';

/** They tell, and are told nothing. */
const SENSORS =
  /^(vornocs|vornmos|vornsms|vornths|zelr6|ocswifi|thswifi|stairsensor|elkmeter|rf(?!child))/;
/** They move nothing themselves, hear only a phone beside them, or are reached through a cloud of their own. */
const OTHERS = /^(gateway|hsrf|hubsvxslock|smartlook|smartrivolock|camera)/;
/** On a busy machine one may count as offline while its page is open. */
const AWAY = 1;
const moves = (kind: string) => !SENSORS.test(kind) && !OTHERS.test(kind);

const ways = {
  nothing: { permission: NOTHING },
  all: { permission: ALL, moves },
  deaf: { permission: ALL, isDeaf: true },
};
const way = process.argv[2] as keyof typeof ways;
const part = process.argv[3];

const { count, kinds, changes, lies, failures } = await pressAll({ ...ways[way], part });
console.log(`${count} buttons, switches and sliders of ${kinds.length} kinds were pressed.`);
/** A radio hub says nothing of the keys that it sends: that it is there has to do. */
const faults = [...failures, ...lies.filter((lie) => !lie.startsWith('rfchild'))];
if (way === 'nothing') faults.push(...[...changes.values()].flat());
if (way === 'all') {
  const still = kinds.filter((kind) => moves(kind) && !changes.has(kind));
  console.log(`Not moved by pressing: ${still.join(', ') || 'none'}`);
  if (still.length > AWAY) faults.push('A guest who moves nothing would prove nothing');
}
for (const fault of faults) console.log(fault);
process.exit(faults.length ? 1 : 0);
