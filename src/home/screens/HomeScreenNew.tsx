import { useIsFocused } from '@react-navigation/native';
import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useCallback, useEffect, useRef } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useAppSelector } from '../../app/store';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { offerHoldHint } from '../../components/tiles/holdHint';
import { marksOf } from '../../components/tiles/marks';
import { setNewcomer, useNewcomer } from '../../components/tiles/newcomer';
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

const renderLine = ({ item }: { item: HomeLine }) => <HomeLineView line={item} />;

/** ms in which the tile is there, has been scrolled to, and has glowed */
const SEEN = 3000;

interface NewcomerProps {
  list: RefObject<FlashListRef<HomeLine> | null>;
  lines: readonly HomeLine[];
}

/** Goes to the tile of the device that somebody has just added. */
function Newcomer({ list, lines }: NewcomerProps) {
  const isFocused = useIsFocused();
  const newcomer = useNewcomer();
  const index = lines.findIndex(
    (line) => 'devices' in line && line.devices.some(({ root_id }) => root_id === newcomer),
  );
  const isThere = isFocused && newcomer !== undefined && index >= 0;
  useEffect(() => {
    if (!isThere) return;
    void list.current?.scrollToIndex({ index, animated: true, viewPosition: 0.5 });
    const timer = setTimeout(() => setNewcomer(undefined), SEEN);
    return () => clearTimeout(timer);
  }, [isThere, index, list]);
  return null;
}

/** The first tile beside whose picture nothing stands. */
function firstPlainTile(lines: readonly HomeLine[]): string | undefined {
  const line = lines.find((one) => 'devices' in one);
  const devices = line && 'devices' in line ? line.devices : [];
  return devices.find((device) => !tileOf(device).canMove && marksOf(device).length === 0)?.id;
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
