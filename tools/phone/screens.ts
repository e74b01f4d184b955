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
  ...{ item: thing, ITEM: thing, data: thing, group: thing, access: thing, credential: thing },
  ...{ week, index: 0, listFileImage: [thing], listData: [], from: { choices: () => [] } },
  ...{ link: { ...thing, devices: [device] }, form: { name: '', radars: [], channels: [] } },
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

/** Draws every screen that the app has, once; tells which could not be drawn, and why. */
export async function drawAll(phone: Phone, failures: string[]) {
  const { hands } = phone;
  let navigation = hands.navigation();
  for (let outer = navigation.getParent(); outer; outer = navigation.getParent())
    navigation = outer;
  const { routes, routeNames } = navigation.getState();
  const rooms = hands.state().room?.room as (Values & { devices: Values[] })[];
  // One device of each kind: most screens belong to some of them only.
  const kinds = new Map(
    rooms.flatMap(({ devices }) => devices).map((device) => [device.root_type, device]),
  );

  const faults: string[] = [];
  for (const name of routeNames) {
    let fault = '';
    for (const device of kinds.values()) {
      failures.length = 0;
      const before = hands.commits();
      const params = valuesFor(device, rooms[0]);
      navigation.reset({ index: 1, routes: [routes[0] ?? {}, { name, params }] });
      await phone.until(() => hands.commits() > before || failures.length > 0, 2000);
      // What it draws when it has looked at its device.
      await phone.until(() => failures.length > 0, 10);
      fault = failures[0] ?? hands.words().find((words) => words === GONE) ?? '';
      if (!fault) break;
    }
    if (fault) faults.push(`${name}: ${fault.split('\n').slice(0, 3).join('\n')}`);
    else if (!reachEdge.has(name) && !hands.hasRoomBelow())
      faults.push(`${name}: lies under the phone's lower bar`);
  }
  return { count: routeNames.length, faults };
}
