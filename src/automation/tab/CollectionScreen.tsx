import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ImageBackground, StyleSheet } from 'react-native';
import {
  COLLECTION_AUTO,
  COLLECTION_BASE,
  COLLECTION_TIMER,
  CUSTOM,
} from '../../app/constants/collections';
import {
  KEY_NAME_EDIT_COLLECTION,
  KEY_NAME_SORT_COLLECTION_SCREEN,
} from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { getBackground } from '../../app/theme/background';
import { AppBar } from '../../components/AppBar';
import { BarButton } from '../../components/BarButton';
import { LoadingView } from '../../components/LoadingView';
import { Message } from '../../components/Message';
import { NotLoaded } from '../../components/NotLoaded';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { FIRST_TAB, type TabName, TwoTabView } from '../../components/TwoTabView';
import { checkPermissionHouse, isOwenHouse } from '../../device/rights';
import { askGateways } from '../gateways';
import {
  getDataCollectionAuto,
  getDataCollectionBase,
  getDataCollectionBaseSuggest,
} from '../loading';
import { automationShelves } from '../shelf';
import { AutomationIdeas, SceneIdeas } from '../suggestions/Ideas';
import { CollectionAutoList, useAutomations } from './CollectionAutoList';
import { CollectionPressList } from './CollectionPressList';

const make = (TYPE: string, params = {}) =>
  RootNavigator.navigate(KEY_NAME_EDIT_COLLECTION, { TYPE, ...params });

/** Ends when the server has answered, or not; gateways may take their time. */
function load() {
  void askGateways();
  void getDataCollectionBaseSuggest();
  for (const shelf of automationShelves) shelf.load();
  return Promise.all([getDataCollectionBase(), getDataCollectionAuto()]);
}

function sort() {
  if (isOwenHouse()) RootNavigator.navigate(KEY_NAME_SORT_COLLECTION_SCREEN);
  else flashMessageShowWarning(translate('noAdmin'));
}

interface EmptinessProps {
  /** none while it is not known what there is */
  text: string | undefined;
  isLoading: boolean;
  onReload: () => void;
}

/** Stands in place of the entries of a list that has none. */
function Emptiness({ text, isLoading, onReload }: EmptinessProps) {
  if (text) return <Message picture={ImageRegistry.noData} text={text} />;
  return isLoading ? <LoadingView /> : <NotLoaded onReload={onReload} />;
}

/** The tab of scenes, which run when they are pressed, and of all that runs by itself. */
export function CollectionScreen() {
  const themeName = useAppSelector((state) => state.theme.name);
  const houseId = useAppSelector((state) => state.house.house?.id);
  const scenes = useAppSelector((state) => state.collection.collectionBase);
  const isServerKnown = useAppSelector((state) => !!state.collection.collectionAuto);
  const automations = useAutomations();
  const linkCount = useAppSelector((state) =>
    automationShelves.reduce((count, shelf) => count + shelf.count(state), 0),
  );
  const [tab, setTab] = useState<TabName>(FIRST_TAB);
  const sheet = useRef<SheetHandle>(null);

  const [isLoading, setLoading] = useState(true);
  const loads = useRef(0);
  const reload = async () => {
    const own = ++loads.current;
    setLoading(true);
    await load();
    if (own === loads.current) setLoading(false);
  };
  const houseOpened = useEffectEvent(reload);
  useEffect(() => {
    if (houseId !== undefined) void houseOpened();
  }, [houseId]);
  const entries = automations.length + linkCount;
  const titled = (title: string, count: number | undefined) =>
    count === undefined ? title : `${title} (${count})`;

  const isOfScenes = tab === FIRST_TAB;
  const add = () => {
    if (!checkPermissionHouse()) return;
    if (isOfScenes) make(COLLECTION_BASE, { ACTION: CUSTOM });
    else sheet.current?.open();
  };
  return (
    <ImageBackground
      source={getBackground(themeName)}
      style={styles.screen}
      imageStyle={styles.picture}
    >
      <AppBar
        title={translate('collection')}
        right={
          isOfScenes && (scenes?.length ?? 0) > 1 ? (
            <BarButton icon="sort" label={translate('sortCollection')} onPress={sort} />
          ) : undefined
        }
      />
      <TwoTabView
        titleFirstTab={titled(translate('collectionBaseShorter'), scenes?.length)}
        titleSecondTab={titled(
          translate('collectionAutoShorter'),
          isServerKnown || entries > 0 ? entries : undefined,
        )}
        currentTab={tab}
        setCurrentTab={(wanted) => {
          setTab(wanted);
          return true;
        }}
        scrollEnable
        iconRight="plus"
        iconLabel={translate(isOfScenes ? 'scene.add' : 'automation.add')}
        onPressIcon={add}
        renderFirstTab={() => (
          <CollectionPressList
            onRefresh={reload}
            empty={
              <Emptiness
                text={scenes ? translate('scene.none') : undefined}
                isLoading={isLoading}
                onReload={reload}
              />
            }
            footer={<SceneIdeas />}
          />
        )}
        renderSecondTab={() => (
          <CollectionAutoList
            collections={automations}
            onRefresh={reload}
            empty={
              linkCount > 0 ? undefined : (
                <Emptiness
                  text={isServerKnown ? translate('automation.none') : undefined}
                  isLoading={isLoading}
                  onReload={reload}
                />
              )
            }
            footer={
              <>
                {automationShelves.map(({ list }, index) => {
                  const List = list();
                  // biome-ignore lint/suspicious/noArrayIndexKey: the features never change
                  return <List key={index} />;
                })}
                <AutomationIdeas />
              </>
            }
          />
        )}
      />
      <AppBottomSheetMenu
        ref={sheet}
        title={translate('automation.add')}
        items={[
          {
            title: translate('collectionCondition'),
            subtitle: translate('collectionConditionHint'),
            icon: 'lightning-bolt-outline',
            onPress: () => make(COLLECTION_AUTO),
          },
          {
            title: translate('collectionTimer'),
            subtitle: translate('collectionTimerHint'),
            icon: 'clock-outline',
            onPress: () => make(COLLECTION_TIMER),
          },
          ...automationShelves.flatMap(({ offers }) =>
            offers.map(({ icon, text, open }) => ({ icon, title: translate(text), onPress: open })),
          ),
        ]}
      />
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: { width: '100%', height: '100%' },
});
