import { FlashList } from '@shopify/flash-list';
import { useEffect, useRef, useState } from 'react';
import { RefreshControl, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KEY_NAME_CHANGE_AVATAR } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { HouseRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { ModalYesNo } from '../../components/ModalYesNo';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { switchHouse } from '../../house/HousePresenter';
import { ModalAddHouseNew } from '../../house/parts/ModalAddHouseNew';
import { ModalChangeHouseAnimation } from '../../house/parts/ModalChangeHouseAnimation';
import { type HomeLine, HomeLineView, homeLines, sortOfLine } from '../favourites/homeLines';
import { type Refreshable, refreshHome, useHomeLife, useStartData } from '../life';
import { HomeAreas } from '../parts/HomeAreas';
import { NothingThere } from '../parts/NothingThere';
import { showSuggestUpdateInfo } from '../prompts';
import { areSameRows } from '../rows';
import { BottomSheetHouse } from '../sheets/BottomSheetHouse';
import { BottomSheetOptions } from '../sheets/BottomSheetOptions';
import { BottomSheetSupport } from '../sheets/BottomSheetSupport';
import { type AgentInfo, loadAgentInfo } from '../support';

// ms after a house was chosen
const ANIMATION_STARTS = 500;
const HOUSE_CHANGES = 1800;
/** ms after the entry was pressed */
const ADD_HOUSE_OPENS = 800;
/** ms by which a load has begun that was asked for */
const LOAD_STARTS = 1200;

const renderLine = ({ item }: { item: HomeLine }) => <HomeLineView line={item} />;

/** The home tab of an ordinary house: its rooms with the tiles of their devices. */
export function HomeScreenNew() {
  const styles = useStyles();
  const palette = useTheme();
  const insets = useSafeAreaInsets();
  const rows = useAppSelector(homeLines, areSameRows);
  const isLoading = useAppSelector((state) => state.room.isFetch);
  const options = useRef<SheetHandle>(null);
  const support = useRef<SheetHandle>(null);
  const houses = useRef<SheetHandle>(null);
  const collectionSuggestRef = useRef<Refreshable>({}).current;
  const [agent, setAgent] = useState<AgentInfo>();
  const [isPulled, setPulled] = useState(false);
  const [isAddingHouse, setAddingHouse] = useState(false);
  useHomeLife();
  useStartData();
  useEffect(() => {
    if (!isLoading) setPulled(false);
  }, [isLoading]);

  const openSupport = () => {
    support.current?.open();
    // Without an answer there still is the maker's own help.
    if (!agent)
      loadAgentInfo().then(
        (info) => setAgent(info ?? {}),
        () => setAgent({}),
      );
  };
  const { chooseHouse, ...way } = useWayToHouse(() => collectionSuggestRef.onRefresh?.());
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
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
            openSheetHouse={() => houses.current?.open()}
            collectionSuggestRef={collectionSuggestRef}
          />
        }
        ListEmptyComponent={<NothingThere onAddHouse={() => setAddingHouse(true)} />}
        refreshControl={
          <RefreshControl
            refreshing={isPulled}
            onRefresh={() => {
              setPulled(true);
              refreshHome(collectionSuggestRef);
              // In LAN mode the devices are asked, and nothing is loaded.
              setTimeout(() => setPulled(appStore.getState().room.isFetch), LOAD_STARTS);
            }}
            colors={[palette.main]}
            tintColor={palette.main}
          />
        }
      />
      <BottomSheetOptions ref={options} />
      <BottomSheetSupport ref={support} agent={agent} />
      <BottomSheetHouse
        ref={houses}
        onAdd={() => setTimeout(() => setAddingHouse(true), ADD_HOUSE_OPENS)}
        onChoose={chooseHouse}
      />
      <ModalAddHouseNew isVisible={isAddingHouse} onHind={() => setAddingHouse(false)} />
      <ModalChangeHouseAnimation {...way} />
      <ModalShowSuggestUpdateInfo />
    </View>
  );
}

/** Takes the person to another house, behind an animation. Of several presses the last one counts. */
function useWayToHouse(onArrival: () => void) {
  const [targetHouse, setTargetHouse] = useState<HouseRecord>();
  const [isVisible, setIsVisible] = useState(false);
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const chooseHouse = (house: HouseRecord) => {
    const user = currentUser();
    setTargetHouse(house);
    timers.current.forEach(clearTimeout);
    timers.current = [
      setTimeout(() => setIsVisible(true), ANIMATION_STARTS),
      setTimeout(() => {
        // He may have signed out on the way.
        if (currentUser()?.id !== user?.id) return;
        switchHouse(house);
        onArrival();
      }, HOUSE_CHANGES),
    ];
  };
  return { chooseHouse, targetHouse, isVisible, setIsVisible };
}

/** Asks now and then for what the user's profile lacks. */
function ModalShowSuggestUpdateInfo() {
  const [isVisible, setVisible] = useState(false);
  useEffect(() => {
    const user = currentUser();
    if (user) showSuggestUpdateInfo(user).then(setVisible, () => {});
  }, []);
  const hide = () => setVisible(false);
  return (
    <ModalYesNo
      isVisible={isVisible}
      title={translate('user.updateInfoTitle')}
      message={translate('user.updateInfoMessage')}
      noText={translate('user.updateInfoActionNotNow')}
      onHind={hide}
      yesText={translate('user.updateInfoActionUpdate')}
      onYes={() => {
        RootNavigator.navigate(KEY_NAME_CHANGE_AVATAR);
        hide();
      }}
    />
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
  content: { paddingTop: space.s, paddingHorizontal: space.m, paddingBottom: space.xl },
}));
