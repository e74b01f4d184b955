import { demoLogin } from '../../simulator/houses/demo';
import type { Row } from '../../simulator/world';
import { KEY_INFO_DEVICE } from '../../src/app/constants/routes';
import { bundleOf } from './bundle';
import { deafen } from './deaf';
import { addOtherKinds } from './otherKinds';

interface Page {
  name: string;
  params?: object;
}

/** whether a page shows the device, and not the shop or the person's account */
const isAbout = ({ params }: Page, { id, device }: Row) => {
  const text = JSON.stringify(params ?? '');
  return text.includes(`"${id}"`) || text.includes(device.id);
};

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));
/** ms until a page has drawn what a press brings up */
const DRAWN = 20;
/** ms until a device has heard what was pressed */
const HEARD = 150;
/** ms for what has to come, also on a busy machine */
const PATIENCE = 5000;

/** `permission` of a guest who may control the devices, and of one who may do nothing */
export const ALL = 1;
export const NOTHING = 0;

interface Pressed {
  /** buttons, switches and sliders */
  count: number;
  /** of the devices that were pressed */
  kinds: string[];
  /** by the kind on whose pages it was pressed: the devices that were changed by that, and how */
  changes: Map<string, string[]>;
  /** devices that show another state than they have told, and after what */
  lies: string[];
  /** errors of the app */
  failures: string[];
}

interface Way {
  permission: number;
  /** kinds that have time to follow */
  moves?: (kind: string) => boolean;
  /** All devices hear questions only. */
  isDeaf?: boolean;
  /** "2/3" presses the second third of the kinds. */
  part?: string;
}

/** what a device is shown to do, in its record */
const STATE = ['value', 'value_state', 'percent', 'AC', 'powerTV'];
const OFFLINE = 2;

/**
 * Signs in as a guest of the house, opens a device of every kind, and presses all that is on its page and on those
 * behind it.
 */
export async function pressAll({ permission, moves, isDeaf, part = '1/1' }: Way): Promise<Pressed> {
  const { simulation, start, failures } = await bundleOf('android');
  const { world } = simulation;
  const [house] = world.houses;
  const guest = house?.members.find(({ account }) => account.name === 'Hoa Tran');
  if (!house || !guest) throw new Error('The house has no guest');
  guest.permission = permission;
  addOtherKinds(world, house);

  const phone = start();
  const { hands } = phone;
  for (const words of ['Skip', 'Notifications', 'Start']) await phone.tap(words);
  await phone.see('Sign in');
  hands.write('Phone number', guest.account.phone);
  hands.write('Password', demoLogin.password);
  await phone.tap('Sign in');
  await phone.see('Wall lamps');

  const changes = new Map<string, string[]>();
  let kind = '';
  let last = '';
  for (const device of world.devices.values()) {
    if (isDeaf) deafen(device);
    const stateOf = () => JSON.stringify([device.state, device.ssid]);
    const answer = device.answer.bind(device);
    device.answer = (frame) => {
      const before = stateOf();
      answer(frame);
      if (stateOf() === before) return;
      const change = `${device.id} was changed by ${JSON.stringify(frame)}, after ${last}`;
      changes.set(kind, [...(changes.get(kind) ?? []), change]);
    };
  }

  let navigation = hands.navigation();
  for (let outer = navigation.getParent(); outer; outer = navigation.getParent())
    navigation = outer;
  const [home = { name: '' }] = navigation.getState().routes;
  const opened = (): Page[] => navigation.getState().routes.slice(1);
  const show = (...pages: Page[]) =>
    navigation.reset({
      index: pages.length,
      routes: [home, ...pages.map(({ name, params }) => ({ name, params }))],
    });

  const lies: string[] = [];
  const shownOf = ({ id }: Row) => {
    const rooms = hands.state().room?.room as { devices: Record<string, unknown>[] }[];
    const record = rooms.flatMap(({ devices }) => devices).find((one) => one.id === String(id));
    // Who is away shows nothing.
    return record && record.status !== OFFLINE
      ? JSON.stringify(STATE.map((member) => record[member]))
      : undefined;
  };

  let count = 0;
  let told = 0;
  // The first of a kind leads the others of its network.
  const rows = house.rooms
    .flatMap((room) => room.rows)
    .filter(({ device }) => device.mood !== 'silent')
    .reverse();
  const [number = 1, parts = 1] = part.split('/').map(Number);
  const byKind = new Map(
    [...new Map(rows.map((row) => [row.device.model.kind, row]))].filter(
      (_, index) => index % parts === number - 1,
    ),
  );
  const press = async (row: Row) => {
    show();
    hands.open(`https://app/infoDevice/${row.id}`);
    // Its page, or the question whether it shall be switched.
    await phone.until(() => opened().length > 0 || hands.words().includes('Allow'), PATIENCE);
    const pages = [...opened(), { name: KEY_INFO_DEVICE, params: { deviceId: String(row.id) } }];
    const known = new Set(pages.map(({ name }) => name));
    await pause(HEARD);
    const shown = shownOf(row);
    for (const page of pages) {
      show(page);
      const pressed = new Set<string>();
      for (let found = -1; found !== pressed.size; ) {
        found = pressed.size;
        await pause(DRAWN);
        // It may have closed itself.
        if (!opened().length) break;
        last = `${row.name}, ${page.name}: ${hands.pressAll(pressed)}`.slice(0, 200);
        for (; told < failures.length; told++) failures[told] += `\nafter ${last}`;
        if (!isDeaf) continue;
        await pause(HEARD);
        const now = shownOf(row);
        if (shown && now && now !== shown)
          lies.push(`${row.device.id} shows ${now} in place of ${shown}, after ${last}`);
      }
      count += pressed.size;
      for (const next of opened())
        if (!known.has(next.name) && isAbout(next, row)) {
          known.add(next.name);
          pages.push(next);
        }
    }
    await pause(HEARD);
  };
  for (const row of byKind.values()) {
    kind = row.device.model.kind;
    await press(row);
    // On a busy machine something may have come in between.
    for (let again = 0; again < 6 && moves?.(kind) && !changes.has(kind); again++) await press(row);
  }
  phone.end();
  return { count, kinds: [...byKind.keys()], changes, lies, failures: [...failures] };
}
