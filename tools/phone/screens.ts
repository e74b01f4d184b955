import type { Phone } from './engine';

type Values = Record<string, unknown>;

/** A post, a group, a key of a lock ... as far as screens ask. */
const thing = {
  ...{ id: 1, name: 'Thing', title: 'Thing', content: '', root_type: 'wallsw', active: 1 },
  ...{ config: [], cyclic: [], devices: [], device_team: [], images: [] },
};
const week = Array.from({ length: 7 }, () => Array(6).fill('0 00:00:00-24:00:00'));

/** What screens are opened with, by the names that they have for it. Each takes what it knows. */
const valuesFor = (device: Values, room: Values | undefined): Values => ({
  ...{ deviceId: device.id, roomId: room?.id },
  ...{
    device,
    DEVICE: device,
    remote: device,
    sen: device,
    deviceTest: device,
    id: device.id,
    room,
    ROOM: room,
  },
  ...{ item: thing, ITEM: thing, data: thing, group: thing },
  ...{ week, index: 0, listFileImage: [thing], from: { choices: () => [] } },
  ...{ groupId: 1, method: 1, chosen: [], chosenIds: [], kind: 'province' },
});

/** Pictures and videos fill these to the edge, or a bar that comes when there is something to buy or to say. */
const reachEdge = new Set([
  ...['scanQrDemo', 'storeVideos', 'viewFullScreenVideoTag', 'vizoMultipleRotateViewCamera'],
  ...['cartScreen', 'detailStore', 'shopChat'],
  // The system itself leaves the room here.
  'onboarding',
]);

/** what a screen says that was opened without a device */
const GONE = 'This device is no longer in the house.';

/** what stands in the place of a screen that has failed while it was drawn */
const NOT_SHOWN = 'This page cannot be shown.';

/** Opens a screen alone above the first one. */
async function open(phone: Phone, name: string, params: Values, patience: number) {
  const { hands } = phone;
  let navigation = hands.navigation();
  for (let outer = navigation.getParent(); outer; outer = navigation.getParent())
    navigation = outer;
  const [first = {}] = navigation.getState().routes;
  const before = hands.commits();
  navigation.reset({ index: 1, routes: [first, { name, params }] });
  await phone.until(() => hands.commits() > before, patience);
}

const firstLines = (fault: string) => fault.split('\n').slice(0, 3).join('\n');

/**
 * Draws every screen that the app has, once; tells which could not be drawn, and why, and with what each was
 * opened.
 */
export async function drawAll(phone: Phone, failures: string[]) {
  const { hands } = phone;
  let navigation = hands.navigation();
  for (let outer = navigation.getParent(); outer; outer = navigation.getParent())
    navigation = outer;
  const { routeNames } = navigation.getState();
  const rooms = hands.state().room?.room as (Values & { devices: Values[] })[];
  // One device of each kind: most screens belong to some of them only.
  const kinds = new Map(
    rooms.flatMap(({ devices }) => devices).map((device) => [device.root_type, device]),
  );

  const faults: string[] = [];
  const opened = new Map<string, Values>();
  for (const name of routeNames) {
    let fault = '';
    for (const device of kinds.values()) {
      failures.length = 0;
      const params = valuesFor(device, rooms[0]);
      opened.set(name, params);
      await open(phone, name, params, 2000);
      // What it draws when it has looked at its device.
      await phone.until(() => failures.length > 0, 10);
      fault = failures[0] ?? hands.words().find((words) => words === GONE) ?? '';
      if (!fault) break;
    }
    if (fault) faults.push(`${name}: ${firstLines(fault)}`);
    else if (!reachEdge.has(name) && !hands.hasRoomBelow())
      faults.push(`${name}: lies under the phone's lower bar`);
  }
  return { opened, faults };
}

/** Opens these screens while the servers answer with damaged records; tells which of them have failed. */
export async function drawHarmed(
  phone: Phone,
  failures: string[],
  opened: ReadonlyMap<string, Values>,
) {
  const faults: string[] = [];
  for (const [name, params] of opened) {
    failures.length = 0;
    await open(phone, name, params, 100);
    await phone.until(() => phone.awaited === 0, 100);
    await phone.until(() => failures.length > 0, 10);
    const fault = failures[0] ?? phone.hands.words().find((words) => words === NOT_SHOWN);
    if (fault) faults.push(`${name}: ${firstLines(fault)}`);
  }
  return faults;
}
