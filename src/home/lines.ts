import type { DeviceRecord, RoomRecord } from '../app/records';
import type { RootState } from '../app/store';
import { filterListDeviceRoot } from '../device/helpers/pickers';
import { contentOf } from '../device/lookup';
import { getListRoomWithoutHideRoom } from '../house/rooms';
import { isAnswerAwaited } from './notices/items';

interface Tile {
  key: string;
  device: DeviceRecord;
}

/** What stands on the home screen: one of its sections, the head of a room, or a tile. */
export type HomeLine =
  | { key: string; section: 'devices' | 'scenes' | 'notices' }
  | { key: string; room: RoomRecord; count: number }
  | Tile;

const devices: HomeLine = { key: 'favourite devices', section: 'devices' };
const scenes: HomeLine = { key: 'favourite scenes', section: 'scenes' };
const notices: HomeLine = { key: 'notices', section: 'notices' };

const tilesOfList = new WeakMap<object, Tile[]>();

/** Worked out anew only for a list that shows other devices than before. */
function tilesOf(list: readonly DeviceRecord[], place: string): Tile[] {
  const content = contentOf(list);
  let tiles = tilesOfList.get(content);
  if (!tiles) {
    tiles = filterListDeviceRoot(list).map((device) => ({ key: `${place} ${device.id}`, device }));
    tilesOfList.set(content, tiles);
  }
  return tiles;
}

/** A room with its tiles. One in which nothing is to be seen is left out. */
function linesOfRoom(room: RoomRecord): HomeLine[] {
  const tiles = tilesOf(room.devices, 'home');
  const count = tiles.length;
  return count ? [{ key: `${room.id} ${room.name} ${count}`, room, count }, ...tiles] : [];
}

const NONE: DeviceRecord[] = [];
let known: { from: readonly unknown[]; lines: HomeLine[] } = { from: [], lines: [] };

/**
 * What is at hand comes first, then the rooms; what nobody has chosen yet comes last. News stand in nobody's way,
 * unless somebody waits for an answer. Without devices there are no lines. They are asked for at every word of a device,
 * and stay the same until a room or what it shows has changed.
 */
export function homeLines({ room, device, collection, setting }: RootState): HomeLine[] {
  const rooms = getListRoomWithoutHideRoom(room.room ?? []);
  const isLoading = setting.loadingBannerNotify;
  const hasDevices = isLoading || device.deviceSuggest?.length !== 0;
  const hasScenes = isLoading || collection.collectionSuggest?.length !== 0;
  const newsPlace = isAnswerAwaited(setting) ? 'top' : hasDevices || hasScenes ? 'middle' : 'end';
  const favourites = (!isLoading && device.deviceSuggest) || NONE;

  const shown = rooms.flatMap(({ id, name, devices }) => [id, name, contentOf(devices)]);
  const from = [hasDevices, hasScenes, newsPlace, contentOf(favourites), ...shown];
  if (from.length === known.from.length && from.every((part, at) => part === known.from[at]))
    return known.lines;

  const inRooms = rooms.flatMap(linesOfRoom);
  const lines = [
    newsPlace === 'top' && notices,
    hasDevices && devices,
    ...tilesOf(favourites, 'favourites'),
    hasScenes && scenes,
    newsPlace === 'middle' && notices,
    ...inRooms,
    newsPlace === 'end' && notices,
    !hasDevices && devices,
    !hasScenes && scenes,
  ].filter((line) => line !== false);
  known = { from, lines: inRooms.length ? lines : [] };
  return known.lines;
}

/** What a device reports changes its tile, not the lines. */
export const areSameLines = (a: readonly HomeLine[], b: readonly HomeLine[]) =>
  a === b || (a.length === b.length && a.every(({ key }, at) => key === b[at]?.key));

/** Lines of one sort take each other's place while the list scrolls. */
export function sortOfLine(line: HomeLine): string {
  if ('section' in line) return line.section;
  return 'room' in line ? 'room' : 'tile';
}
