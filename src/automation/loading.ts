import {
  TYPE_COLLECTION_SCENE_BUTTON,
  TYPE_LINK_TWO_ELECTRIC_METER,
} from '../app/constants/collections';
import {
  KEY_ACTIVE_COLLECTION_SUGGEST,
  KEY_COLLECTION_SUGGEST_CAR,
  KEY_LIST_COLLECTION_SUGGEST_BY_HOUSE,
} from '../app/constants/storageKeys';
import { flashMessageShowError } from '../app/flash';
import { equalVal, getUrlWithParams } from '../app/helpers/values';
import type { HouseRecord, Id } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse, currentUser } from '../app/session';
import { setActiveCollectionSuggest } from '../app/slices/setting';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { ownModules } from '../platform/ownModules';
import { syncStore } from '../platform/syncStore';
import { askGateways } from './gateways';
import type { CollectionRecord } from './records';
import { setCollectionAuto, setCollectionBase, setCollectionBaseSuggest } from './slices';

const { dispatch } = appStore;

/** Offers a house's scenes in the car, given as JSON text; none when it is left out. */
export function addCollectionToCar(
  collections?: string | null,
  houseId: Id | undefined = currentHouse()?.id,
) {
  if (houseId === undefined) return;
  syncStore.set(KEY_COLLECTION_SUGGEST_CAR + houseId, (currentUser() && collections) || '[]');
  ownModules.notifyCollectionsChanged();
}

/** Takes the favourite scenes of a house as the server has sent them. */
export function keepFavouriteScenes(collections: CollectionRecord[], houseId: Id) {
  dispatch(setCollectionBaseSuggest(collections));
  setLocalStorage(KEY_LIST_COLLECTION_SUGGEST_BY_HOUSE(houseId), collections);
  addCollectionToCar(JSON.stringify(collections), houseId);
}

/** Asks for a list of the current house; nothing when another house has come on screen meanwhile. */
async function ofCurrentHouse(url: (token: string, houseId: Id) => string) {
  const user = currentUser();
  const house = currentHouse();
  if (!user || !house) return undefined;
  const { data } = await RequestClient.get<CollectionRecord[] | null>(url(user.token_id, house.id));
  const isCurrent = equalVal(currentHouse()?.id, house.id) && currentUser()?.id === user.id;
  return isCurrent ? { collections: data ?? [], houseId: house.id } : undefined;
}

/** Loads the favourite scenes of the current house. */
export async function getDataCollectionBaseSuggest() {
  const found = await ofCurrentHouse(ApiUrlTable.urlListGroupActionSuggest);
  if (found) keepFavouriteScenes(found.collections, found.houseId);
}

const autoUrl = (token_id: string, home_id: Id) =>
  getUrlWithParams(ApiUrlTable.urlListAutoCollection(), { token_id, home_id });

/** What the server has now of the current house: its scenes, or what it runs by itself. */
export async function askCollections(kind: 'scenes' | 'auto'): Promise<CollectionRecord[]> {
  const found = await ofCurrentHouse(kind === 'scenes' ? ApiUrlTable.urlGetGroupAction : autoUrl);
  if (!found) throw translate('noAnswerLookFirst');
  return found.collections;
}

/** Loads all scenes of the current house. */
export async function getDataCollectionBase() {
  const found = await ofCurrentHouse(ApiUrlTable.urlGetGroupAction);
  if (found) dispatch(setCollectionBase(found.collections));
}

/** What others show: the switch that works with a meter, and what the keys of scene buttons run. */
const shownElsewhere = [TYPE_LINK_TWO_ELECTRIC_METER, TYPE_COLLECTION_SCENE_BUTTON];

/** Loads what the server runs by itself in the current house: automations, timers and links. */
export async function getDataCollectionAuto() {
  const found = await ofCurrentHouse(autoUrl);
  if (!found) return;
  const isShown = ({ type }: CollectionRecord) =>
    !shownElsewhere.some((other) => equalVal(other, type ?? ''));
  dispatch(setCollectionAuto(found.collections.filter(isShown)));
}

/** Brings all lists of the current house up to date, as far as that can be done now. */
export const fetchDataCollection = () =>
  Promise.allSettled([
    getDataCollectionBase(),
    getDataCollectionBaseSuggest(),
    getDataCollectionAuto(),
    askGateways(),
  ]);

/** Shows the favourite scenes as the phone remembers them, until the server has answered. */
export async function getCollectionBaseSuggestInLocal({ id }: HouseRecord) {
  const [collections, isActive] = await Promise.all([
    getLocalStorage<CollectionRecord[]>(KEY_LIST_COLLECTION_SUGGEST_BY_HOUSE(id)),
    getLocalStorage<boolean>(KEY_ACTIVE_COLLECTION_SUGGEST),
  ]);
  if (!equalVal(currentHouse()?.id, id)) return;
  // What was stored may be damaged.
  dispatch(
    setCollectionBaseSuggest(Array.isArray(collections) ? collections.filter(Boolean) : null),
  );
  if (isActive !== null) dispatch(setActiveCollectionSuggest(isActive));
}

/** Saves which scenes are on the home screen, in their order. */
export async function setCollectionBaseSuggestApi(ids: readonly Id[]) {
  try {
    await RequestClient.asUser(ApiUrlTable.urlSetGroupActionSuggest(), {
      group_action_id: JSON.stringify(ids),
      home_id: currentHouse()?.id ?? '',
    });
    await getDataCollectionBaseSuggest();
  } catch (error) {
    flashMessageShowError(error);
  }
}
