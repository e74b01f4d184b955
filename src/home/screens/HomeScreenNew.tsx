import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useCallback, useEffect, useRef } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useAppSelector } from '../../app/store';
import { useCovered } from '../../components/pages/covered';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { offerHoldHint } from '../../components/tiles/holdHint';
import { marksOf } from '../../components/tiles/marks';
import { setNewcomer, useNewcomer } from '../../components/tiles/newcomer';
import { columns } from '../../components/tiles/TileCell';
import { tileOf } from '../../device/family';
import { isMemberOfSharedHouse } from '../../device/rights';
import { openAddDevice } from '../addDevice';
import { areSameLines, type HomeLine, homeLines, sortOfLine } from '../lines';
import { BannerSuggestScreen } from '../notices/BannerSuggestScreen';
import { HomeLineView } from '../parts/HomeLineView';
import { HomeList } from '../parts/HomeList';
import { NothingThere } from '../parts/NothingThere';
import { BottomSheetOptions } from '../sheets/BottomSheetOptions';
import { BottomSheetSupport } from '../sheets/BottomSheetSupport';
import type { HouseSheetsHandle } from '../sheets/HouseSheets';
import { useAgent } from '../support';

export interface HomeScreenProps {
  /** the way to other houses */
  houses: HouseSheetsHandle;
  /** set to 1 while the person goes down the list, to 0 on the way up */
  away: SharedValue<number>;
}

/** All but tiles have a row of their own. */
const spanOfLine = (cell: { span?: number }, line: HomeLine) => {
  cell.span = 'device' in line ? 1 : columns();
};
const renderLine = ({ item }: { item: HomeLine }) => <HomeLineView line={item} />;

/** ms in which the tile is there, has been scrolled to, and has glowed */
const SEEN = 3000;

interface NewcomerProps {
  list: RefObject<FlashListRef<HomeLine> | null>;
  lines: readonly HomeLine[];
}

/** Goes to the tile of the device that somebody has just added. */
function Newcomer({ list, lines }: NewcomerProps) {
  const isCovered = useCovered();
  const newcomer = useNewcomer();
  const index = lines.findIndex((line) => 'device' in line && line.device.root_id === newcomer);
  const isThere = !isCovered && newcomer !== undefined && index >= 0;
  useEffect(() => {
    if (!isThere) return;
    // The list takes up the new tile first.
    const frame = requestAnimationFrame(() =>
      list.current?.scrollToIndex({ index, animated: true, viewPosition: 0.5 }),
    );
    const timer = setTimeout(() => setNewcomer(undefined), SEEN);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [isThere, index, list]);
  return null;
}

/** The first tile of the first row beside whose picture nothing stands. */
function firstPlainTile(lines: readonly HomeLine[]): string | undefined {
  const first = lines.findIndex((line) => 'device' in line);
  const row = first < 0 ? [] : lines.slice(first, first + columns());
  const plain = row.find(
    (line) => 'device' in line && !tileOf(line.device).canMove && marksOf(line.device).length === 0,
  );
  return plain && 'device' in plain ? plain.device.id : undefined;
}

/** The home tab of an ordinary house: what is at hand, then its rooms with the tiles of their devices. */
export function HomeScreenNew({ houses, away }: HomeScreenProps) {
  const lines = useAppSelector(homeLines, areSameLines);
  const list = useRef<FlashListRef<HomeLine>>(null);
  const options = useRef<SheetHandle>(null);
  const support = useRef<SheetHandle>(null);
  const [agent, loadAgent] = useAgent();
  const isGuest = useAppSelector(() => isMemberOfSharedHouse());
  const openSheetOptions = useCallback(() => options.current?.open(), []);
  const openSheetSupport = useCallback(() => {
    support.current?.open();
    loadAgent();
  }, [loadAgent]);
  const plain = firstPlainTile(lines);
  useEffect(() => {
    if (plain) void offerHoldHint(plain);
  }, [plain]);
  return (
    <>
      <HomeList
        ref={list}
        away={away}
        data={lines}
        renderItem={renderLine}
        keyExtractor={({ key }) => key}
        getItemType={sortOfLine}
        overrideItemLayout={spanOfLine}
        openAddDevice={isGuest ? undefined : openAddDevice}
        openSheetHouse={houses.open}
        openSheetOptions={openSheetOptions}
        openSheetSupport={openSheetSupport}
        ListEmptyComponent={
          <>
            <BannerSuggestScreen />
            <NothingThere onAddHouse={houses.add} />
          </>
        }
      />
      <Newcomer list={list} lines={lines} />
      <BottomSheetOptions ref={options} />
      <BottomSheetSupport ref={support} agent={agent} />
    </>
  );
}
