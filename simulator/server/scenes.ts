import { keysOfId, open, seal } from '../ciphers';
import type { Device, Frame } from '../devices/device';
import { type House, table, type World } from '../world';
import { houseOfUser, ownHouse } from './houses';
import { Done, type Requests, SAVED } from './request';
import { asUser, tokenOf } from './sessions';

interface Step {
  device: Device;
  /** id of the channel's record */
  row: number;
  frame: Frame;
}

export interface Scene {
  id: number;
  house: House;
  name: string;
  /** number of its icon */
  icon: number;
  color: string;
  steps: Step[];
  /** place on the home screen, 0 for none */
  favourite: number;
  /** "2" for those made with an earlier app, which phones run themselves */
  version?: string;
}

const scenes = table(() => [] as Scene[]);

/** The version of scenes that the server runs itself. */
const OURS = '3';

/** Steps hold their commands as the devices take them. */
const recordOf = ({ id, name, icon, color, steps, version = OURS }: Scene) => ({
  ...{ id: String(id), name, icon: String(icon), color, version },
  actions: steps.map(({ device, row, frame }) => ({
    device_id: String(row),
    device: { id: String(row) },
    type: '1',
    action: seal(JSON.stringify(frame), device.keys).toString('base64'),
  })),
});

export const scenesOf = (world: World, house: House) =>
  scenes(world)
    .filter((scene) => scene.house === house)
    .map(recordOf);
export const favouriteScenesOf = (world: World, house: House) =>
  scenes(world)
    .filter((scene) => scene.house === house && scene.favourite)
    .sort((a, b) => a.favourite - b.favourite)
    .map(recordOf);

/** Runs what a person of the house asks for. The request is sealed with the token of his session. */
function hear(world: World, userId: number, bytes: Buffer) {
  let id: unknown;
  try {
    id = JSON.parse(open(bytes, keysOfId(tokenOf(world, userId)))).group_action;
  } catch {
    return;
  }
  const scene = scenes(world).find((entry) => entry.id === id);
  const isAtHome = ({ owner, members }: House) =>
    owner.id === userId || members.some(({ account }) => account.id === userId);
  if (!scene || !isAtHome(scene.house)) return;
  for (const { device, frame } of scene.steps)
    device.hear(seal(JSON.stringify(frame), device.keys));
}

/** Adds a scene that switches channels, by their names. */
export function addScene(
  world: World,
  house: House,
  given: Pick<Scene, 'name' | 'icon' | 'color' | 'favourite' | 'version'>,
  channels: Record<string, boolean>,
) {
  const rows = house.rooms.flatMap((room) => room.rows).filter(({ name }) => name in channels);
  const steps = rows.map(({ id, device, channel, name }) => ({
    ...{ device, row: id },
    frame: { [device.frameKey]: 0, action: channel * 2 - (channels[name] ? 1 : 0) },
  }));
  scenes(world).push({ ...given, id: world.newId(), house, steps });
  for (const { id } of [house.owner, ...house.members.map(({ account }) => account)])
    world.listen(`u/${id}/collection`, (bytes) => hear(world, id, bytes));
}

/** What a key of a scene button runs on the server. */
interface ButtonAutomation {
  id: number;
  house: House;
  name: string;
  condition: { device_id: unknown; value: unknown }[];
  actions: unknown[];
}
const buttonAutomations = table(() => [] as ButtonAutomation[]);

export const sceneRequests: Requests = {
  'Collection/getListSceneButton': asUser(({ world, user, fields }) => {
    const house = houseOfUser(world, user, fields.home_id);
    return buttonAutomations(world)
      .filter((entry) => entry.house === house)
      .map(({ id, condition: [pressed], actions }) => ({
        ...{ id: String(id), device_id: pressed?.device_id, button: String(pressed?.value) },
        actions,
      }));
  }),
  'Collection/addAuto': asUser(({ world, user, fields }) => {
    const house = ownHouse(world, user, fields.home_id);
    const id = world.newId();
    buttonAutomations(world).push({ ...JSON.parse(fields.collection ?? '{}'), id, house });
    return new Done(SAVED);
  }),
  'Collection/updateAuto': asUser(({ world, fields }) => {
    const changed = JSON.parse(fields.collection ?? '{}');
    const known = buttonAutomations(world).find(({ id }) => String(id) === String(changed.id));
    if (known) Object.assign(known, changed, { id: known.id });
    return new Done(SAVED);
  }),
  'Collection/getListGroupAction': asUser(({ world, user, fields }) =>
    scenesOf(world, houseOfUser(world, user, fields.home_id)),
  ),
  'Collection/getListGroupActionSuggest': asUser(({ world, user, fields }) =>
    favouriteScenesOf(world, houseOfUser(world, user, fields.home_id)),
  ),
  'Collection/setGroupActionSuggest': asUser(({ world, user, fields }) => {
    const house = ownHouse(world, user, fields.home_id);
    const ids: unknown[] = JSON.parse(fields.group_action_id ?? '[]');
    for (const scene of scenes(world))
      if (scene.house === house)
        scene.favourite = ids.findIndex((id) => String(id) === String(scene.id)) + 1;
    return new Done(SAVED);
  }),
};
