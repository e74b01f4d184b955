import { FlashList } from '@shopify/flash-list';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppSelector } from '../../app/store';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { CoveredList } from '../../components/CoveredList';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { type HomeLine, HomeLineView, homeLines, sortOfLine } from '../favourites/homeLines';
import type { Refreshable } from '../life';
import { HomeAreas } from '../parts/HomeAreas';
import { NothingThere } from '../parts/NothingThere';
import { useHomeRefresh } from '../parts/refresh';
import { areSameRows } from '../rows';
import { BottomSheetOptions } from '../sheets/BottomSheetOptions';
import { BottomSheetSupport } from '../sheets/BottomSheetSupport';
import type { HouseSheetsHandle } from '../sheets/HouseSheets';
import { type AgentInfo, loadAgentInfo } from '../support';

export interface HomeScreenProps {
  /** the way to other houses */
  houses: HouseSheetsHandle;
  /** A section that loads something of its own puts its `onRefresh` here. */
  collectionSuggestRef: Refreshable;
}

const renderLine = ({ item }: { item: HomeLine }) => <HomeLineView line={item} />;

/** The home tab of an ordinary house: its rooms with the tiles of their devices. */
export function HomeScreenNew({ houses, collectionSuggestRef }: HomeScreenProps) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const rows = useAppSelector(homeLines, areSameRows);
  const options = useRef<SheetHandle>(null);
  const support = useRef<SheetHandle>(null);
  const [agent, setAgent] = useState<AgentInfo>();

  const openSupport = () => {
    support.current?.open();
    // Without an answer there still is the maker's own help.
    if (!agent)
      loadAgentInfo().then(
        (info) => setAgent(info ?? {}),
        () => setAgent({}),
      );
  };
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <CoveredList>
        <FlashList
          data={rows}
          renderItem={renderLine}
          keyExtractor={(row) => row.key}
          getItemType={sortOfLine}
          contentContainerStyle={styles.content}
          ListHeaderComponent={
            <HomeAreas
              openSheetOptions={() => options.current?.open()}
              openSheetSupport={openSupport}
              openSheetHouse={houses.open}
              collectionSuggestRef={collectionSuggestRef}
            />
          }
          ListEmptyComponent={<NothingThere onAddHouse={houses.add} />}
          refreshControl={useHomeRefresh(collectionSuggestRef)}
        />
      </CoveredList>
      <BottomSheetOptions ref={options} />
      <BottomSheetSupport ref={support} agent={agent} />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
  content: { paddingTop: space.s, paddingHorizontal: space.m, paddingBottom: space.xl },
}));
