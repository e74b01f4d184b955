import { meshSwitch, newGateway } from '../../simulator/gateways/models';
import { addGateway } from '../../simulator/houses/gateway';
import {
  automationSteps,
  automationsQuery,
  deleteDeviceAndSendCmdIfNeed,
  getAllDeviceByRoom,
  getListAction,
  loadNow,
  saveAutomation,
  server,
  updateActive,
} from '../app';
import type { Changes, State, Use, Wish } from './changes';
import { entryAt, listOf, loaded } from './entries';
import {
  firstRoomOf,
  flag,
  flip,
  homeOf,
  ids,
  other,
  request,
  rooms,
  untilNothingIsUnderWay,
} from './house';

const LAMPS = ['Beam', 'Mirror', 'Shelf'];
const lampNamed = (name: string) => getAllDeviceByRoom(rooms()).find((one) => one.name === name);
const automations = () => listOf(automationsQuery());
type Automation = ReturnType<typeof automations>[number];

/** `type` of a command for several lamps, which belongs to the first of them */
const COMBINED = '5';
function describe([morning]: readonly Automation[]): State {
  const rows = homeOf(server.world).rooms.flatMap((room) => room.rows);
  const command = morning?.actions?.find(({ type }) => String(type) === COMBINED);
  return {
    name: morning?.name ?? '',
    active: flag(morning?.active),
    'has a command that a lamp receives': flag(
      Number(rows.some(({ id }) => String(id) === String(command?.device_id))),
    ),
  };
}

/** Another phone changes the automation. The server replaces the whole record. */
async function replaceRecord(change: (one: Automation) => Wish) {
  await untilNothingIsUnderWay();
  const { data } = await request('Collection/getListAuto', { home_id: ids.house });
  const [one] = data as Automation[];
  if (!one) return undefined;
  const wish = change(one);
  return other('Collection/updateAuto', { collection: JSON.stringify({ ...one, ...wish }) }, wish);
}

/** One command switches all lamps of a gateway. When one is removed, the app renews the automation. */
export const gatewayLamps: Changes = {
  title: 'automation of a gateway',
  build(world) {
    const room = firstRoomOf(world);
    const { add } = addGateway(world, homeOf(world), room, newGateway, 'Gateway');
    for (const name of LAMPS) add(meshSwitch, room, [name]);
  },
  async prepare() {
    const steps = LAMPS.flatMap((name) => {
      const device = lampNamed(name);
      return device ? [{ key: name, device, select: 'on' }] : [];
    });
    const condition = [{ device_id: '1', key_cdt: 'alarm', compare: '=', value: '07:05' }];
    await saveAutomation({
      name: 'Morning',
      type: '1',
      actions: automationSteps(steps),
      condition,
    });
  },
  queries: () => [automationsQuery()],
  shown: () => describe(automations()),
  stored: async () => describe(await loaded(automationsQuery())),
  uses: {
    ...Object.fromEntries(
      LAMPS.slice(0, 2).map((name) => [
        `removes the lamp ${name}`,
        {
          way: 'busy',
          tap() {
            const lamp = lampNamed(name);
            return lamp && { wish: {}, act: () => deleteDeviceAndSendCmdIfNeed(lamp) };
          },
        } satisfies Use,
      ]),
    ),
    'turns it on or off': {
      way: 'busy',
      tap() {
        const known = entryAt(automations(), 0);
        const active = flip(known?.active);
        return known && { wish: { active }, act: () => updateActive(known, active === '1') };
      },
    },
    'renames it': {
      way: 'busy',
      load: () => loadNow(automationsQuery()),
      tap(n) {
        const known = entryAt(automations(), 0);
        if (!known) return undefined;
        // The editor creates the combined command again, for the lamps that are left.
        const actions = automationSteps(getListAction(known));
        const { active: _, ...edited } = { ...known, name: `Morning ${n}`, actions };
        return { wish: { name: edited.name }, act: () => saveAutomation(edited) };
      },
    },
  },
  others: {
    'another phone renames it': (n) => replaceRecord(() => ({ name: `Other ${n}` })),
    'another phone turns it on or off': () =>
      replaceRecord(({ active }) => ({ active: flip(active) })),
  },
};
