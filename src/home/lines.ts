import type { DeviceRecord, RoomRecord } from '../app/records';
import type { RootState } from '../app/store';
import { inRows } from '../components/tiles/TileRow';
import { filterListDeviceRoot } from '../device/helpers/pickers';
import { contentOf } from '../device/lookup';
import { getListRoomWithoutHideRoom } from '../house/rooms';
import { isAnswerAwaited } from './notices/items';

/** Tiles side by side. */
interface TileLine {
  key: string;
  devices: DeviceRecord[];
}

/** A line of the home screen: one of its sections, the head of a room, or tiles. */
export type HomeLine =
  | { key: string; section: 'devices' | 'scenes' | 'notices' }
  | { key: string; room: RoomRecord; count: number }
  | TileLine;

const devices: HomeLine = { key: 'favourite devices', section: 'devices' };
const scenes: HomeLine = { key: 'favourite scenes', section: 'scenes' };
const notices: HomeLine = { key: 'notices', section: 'notices' };

const linesOfList = new WeakMap<object, TileLine[]>();

/** Worked out anew only for a list that shows other devices than before. */
function tilesOf(list: readonly DeviceRecord[], place: string): TileLine[] {
  const content = contentOf(list);
  let lines = linesOfList.get(content);
  if (!lines) {
    lines = inRows(filterListDeviceRoot(list)).map((row) => ({
      key: `${place} ${row.map(({ id }) => id).join()}`,
      devices: row,
    }));
    linesOfList.set(content, lines);
  }
  return lines;
}

/** A room with its tiles. One in which nothing is to be seen is left out. */
function linesOfRoom(room: RoomRecord): HomeLine[] {
  const tiles = tilesOf(room.devices, 'home');
  const count = tiles.reduce((sum, line) => sum + line.devices.length, 0);
  return count ? [{ key: `${room.id} ${room.name} ${count}`, room, count }, ...tiles] : [];
}

let known: { from: unknown[]; lines: HomeLine[] } = { from: [], lines: [] };

/** The same list until a room or what it shows has changed: this is asked at every word of a device. */
function linesOfRooms(rooms: readonly RoomRecord[]): HomeLine[] {
  const from = rooms.flatMap(({ id, name, devices }) => [id, name, contentOf(devices)]);
  if (from.length !== known.from.length || from.some((part, at) => part !== known.from[at]))
    known = { from, lines: rooms.flatMap(linesOfRoom) };
  return known.lines;
}

/**
 * What is at hand comes first, then the rooms; what nobody has chosen yet comes last. News stand in nobody's way,
 * unless somebody waits for an answer. Without devices there are no lines.
 */
export function homeLines(state: RootState): HomeLine[] {
  const { room, device, collection, setting } = state;
  const rooms = linesOfRooms(getListRoomWithoutHideRoom(room.room ?? []));
  if (!rooms.length) return [];
  const isLoading = setting.loadingBannerNotify;
  const hasDevices = isLoading || device.deviceSuggest?.length !== 0;
  const hasScenes = isLoading || collection.collectionSuggest?.length !== 0;
  const newsPlace = isAnswerAwaited(setting) ? 'top' : hasDevices || hasScenes ? 'middle' : 'end';
  return [
    newsPlace === 'top' && notices,
    hasDevices && devices,
    ...(isLoading ? [] : tilesOf(device.deviceSuggest ?? [], 'favourites')),
    hasScenes && scenes,
    newsPlace === 'middle' && notices,
    ...rooms,
    newsPlace === 'end' && notices,
    !hasDevices && devices,
    !hasScenes && scenes,
  ].filter((line) => line !== false);
}

/** What a device reports changes its tile, not the lines. */
export const areSameLines = (a: readonly HomeLine[], b: readonly HomeLine[]) =>
  a.length === b.length && a.every(({ key }, at) => key === b[at]?.key);

/** Lines of one sort take each other's place while the list scrolls. */
export function sortOfLine(line: HomeLine): string {
  if ('section' in line) return line.section;
  return 'room' in line ? 'room' : 'tiles';
}
