import type { DeviceRecord } from '../../app/records';
import type { RootState } from '../../app/store';
import { HomeRowView } from '../parts/HomeRowView';
import { columns, type HomeRow, homeRows } from '../rows';
import { CollectionSuggestList } from './CollectionSuggestList';
import { DeviceSuggestList, FavouriteTiles } from './DeviceSuggestList';

const heads = { devices: DeviceSuggestList, scenes: CollectionSuggestList };

/** A line of the home screen: one of the favourites, or one of the rooms below them. */
export type HomeLine =
  | HomeRow
  | { key: string; section: keyof typeof heads }
  | { key: string; favourites: DeviceRecord[] };

const linesOf = new WeakMap<readonly DeviceRecord[], HomeLine[]>();

/** Worked out anew only for other favourites. */
function tilesOf({ device: { deviceSuggest } }: RootState): HomeLine[] {
  let lines = linesOf.get(deviceSuggest);
  if (!lines) {
    lines = [];
    for (let at = 0; at < deviceSuggest.length; at += columns()) {
      const favourites = deviceSuggest.slice(at, at + columns());
      lines.push({ key: `favourites ${favourites.map(({ id }) => id).join()}`, favourites });
    }
    linesOf.set(deviceSuggest, lines);
  }
  return lines;
}

/** A house without devices has no favourites either. */
export function homeLines(state: RootState): HomeLine[] {
  const rooms = homeRows(state);
  if (!rooms.length) return [];
  return [
    { key: 'favourite devices', section: 'devices' },
    ...(state.setting.loadingBannerNotify ? [] : tilesOf(state)),
    { key: 'favourite scenes', section: 'scenes' },
    ...rooms,
  ];
}

/** Lines of one sort take each other's place while the list scrolls. */
export function sortOfLine(line: HomeLine): string {
  if ('section' in line) return line.section;
  if ('favourites' in line) return 'favourites';
  return 'room' in line ? 'room' : 'tiles';
}

export function HomeLineView({ line }: { line: HomeLine }) {
  if ('favourites' in line) return <FavouriteTiles devices={line.favourites} />;
  if (!('section' in line)) return <HomeRowView row={line} />;
  const Head = heads[line.section];
  return <Head />;
}
