// node --import tsx tools/phone/guest.ts: a guest who may do nothing in the house presses all that there is about a
// device of every kind, and none may change by that. Another one, who may control them, shows that pressing moves them.

import { ALL, NOTHING, pressAll } from './press';

/** They tell, and are told nothing. */
const SENSORS =
  /^(vornocs|vornmos|vornsms|vornths|zelr6|ocswifi|thswifi|stairsensor|elkmeter|rf\w+)/;
/** They move nothing themselves, hear only a phone beside them, or are reached through a cloud of their own. */
const OTHERS = /^(gateway|hsrf|hubsvxslock|smartlook|smartrivolock|camera)/;

const moves = (kind: string) => !SENSORS.test(kind) && !OTHERS.test(kind);

const faults: string[] = [];
for (const permission of [ALL, NOTHING]) {
  const { count, kinds, changes, failures } = await pressAll({
    permission,
    moves: (kind) => permission === ALL && moves(kind),
  });
  console.log(`${count} buttons, switches and sliders of ${kinds.length} kinds were pressed.`);
  faults.push(...failures);
  if (permission === NOTHING) faults.push(...[...changes.values()].flat());
  else
    for (const kind of kinds)
      if (!changes.has(kind) && moves(kind))
        faults.push(`Nothing that was pressed changes ${kind}: a guest would prove nothing`);
}
for (const fault of faults) console.log(fault);
process.exit(faults.length ? 1 : 0);
