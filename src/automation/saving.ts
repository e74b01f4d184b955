import { checkPastTime } from '../alarms/repeat';
import {
  COLLECTION_TYPE_RADA_SWITCH,
  COLLECTION_TYPE_RADA_SWITCH_BLE,
  DELAY_COLLECTION,
  TYPE_COLLECTION_AUTO_LAN,
  TYPE_COLLECTION_STAIR_LAN,
  TYPE_LINK_TWO_ELECTRIC_METER,
} from '../app/constants/collections';
import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { done, isNewIn, once } from '../app/server/once';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { fetchListRoom } from '../device/loading';
import { unlistedParts } from './gatewayCommands';
import {
  getCollectionAutoLan,
  getCollectionStairsLan,
  handleDeleteCollectionLan,
  setActiveLan,
} from './gateways';
import {
  askCollections,
  getDataCollectionAuto,
  getDataCollectionBase,
  getDataCollectionBaseSuggest,
} from './loading';
import { type CollectionAction, type CollectionRecord, isScene } from './records';
import { setDataLinkAtmWithSwitch } from './slices';

/** The lists show what the server has now. Whatever became of that, it has done what it was asked for. */
const reload = (isOfScenes: boolean) =>
  Promise.allSettled(
    isOfScenes
      ? [getDataCollectionBase(), getDataCollectionBaseSuggest()]
      : [getDataCollectionAuto()],
  );

/** A scene in the form in which the server takes it. */
interface SceneForm {
  name: string;
  actions: CollectionAction[];
  icon: Id;
  version: number;
  color: string;
}

/** The server may leave out a name, or give one of its own to what has none. */
const isCalled = (name: unknown) => (kept: CollectionRecord) => !name || kept.name === name;

async function addOnce(kind: 'scenes' | 'auto', url: string, fields: Params, name: unknown) {
  const home_id = currentHouse()?.id ?? '';
  const { collectionBase, collectionAuto } = appStore.getState().collection;
  const known = kind === 'scenes' ? collectionBase : collectionAuto;
  return done(
    await once({
      name: [kind, home_id, fields],
      send: () => RequestClient.asUser(url, { ...fields, home_id }),
      look: isNewIn(known, () => askCollections(kind), isCalled(name)),
    }),
  );
}

/** Adds a scene, or changes the one with this id. Gives the server's message. */
export async function saveScene(
  { actions, ...form }: SceneForm,
  id?: Id,
): Promise<string | undefined> {
  const fields = { ...form, actions: JSON.stringify(actions) };
  const { message } = await (id === undefined
    ? addOnce('scenes', ApiUrlTable.urlAddGroupAction(), fields, form.name)
    : RequestClient.asUser(ApiUrlTable.urlUpdateGroupAction(), { ...fields, group_id: id }));
  await reload(true);
  return message;
}

/** Adds what runs by itself on the server, an automation, a timer or a link, or changes it when it has an id. */
export async function saveCollectionToServer(
  collection: Omit<CollectionRecord, 'id'> & { id?: Id },
): Promise<string | undefined> {
  const fields = { collection: JSON.stringify(collection) };
  const { message } = await (collection.id === undefined
    ? addOnce('auto', ApiUrlTable.urlAddAutoCollection(), fields, collection.name)
    : RequestClient.asUser(ApiUrlTable.urlUpdateAutoCollection(), fields));
  await reload(false);
  return message;
}

/** Deletes a scene, or what runs by itself, wherever it is kept. Gives the server's message, if it was there. */
export async function deleteCollection(collection: CollectionRecord): Promise<string | undefined> {
  const { id, type = '', gatewayId } = collection;
  if (gatewayId !== undefined) {
    await handleDeleteCollectionLan(collection);
    return;
  }
  const { message } = await (isScene(collection)
    ? RequestClient.asUser(ApiUrlTable.urlDeleteGroupAction(), { group_id: id })
    : RequestClient.asUser(ApiUrlTable.urlDeleteAutoCollection(), { collection_id: id }));
  if (equalVal(type, TYPE_LINK_TWO_ELECTRIC_METER)) {
    appStore.dispatch(setDataLinkAtmWithSwitch(null));
    // The record of the switch says that a meter leads it.
    appStore.dispatch(fetchListRoom());
  }
  await reload(isScene(collection));
  return message;
}

const MS = 1000;
/** Pauses are sent in milliseconds and come back in seconds. */
const sentAgain = (action: CollectionAction) =>
  equalVal(action.type ?? '', DELAY_COLLECTION)
    ? { ...action, action: Number(action.action) * MS }
    : action;

const ofRadars: unknown[] = [COLLECTION_TYPE_RADA_SWITCH, COLLECTION_TYPE_RADA_SWITCH_BLE];
/** Whoever keeps it can let it rest. Older gateways cannot, and say nothing of it. */
export const canRest = ({ type, active }: CollectionRecord) =>
  type === TYPE_COLLECTION_AUTO_LAN || type === TYPE_COLLECTION_STAIR_LAN
    ? active !== undefined
    : !ofRadars.includes(type);

/** Its one time has passed: it would never run again. */
export const isOver = ({ condition = [] }: CollectionRecord) =>
  condition.some(({ key_cdt, value }) => key_cdt === 'alarm_basic' && !checkPastTime(`${value}`));

/** Lets an automation work, or rest. Rejects with a text for the person. */
export async function updateActive(collection: CollectionRecord, isActive: boolean) {
  if (isActive && isOver(collection)) throw translate('errorPastTime');
  if (collection.gatewayId !== undefined) {
    await setActiveLan(collection, isActive);
    await (collection.type === TYPE_COLLECTION_STAIR_LAN
      ? getCollectionStairsLan()
      : getCollectionAutoLan());
    return;
  }
  // The server takes the whole record. Somebody else may have changed it since the list was loaded.
  const newest = (await askCollections('auto')).find(({ id }) => equalVal(id, collection.id));
  if (!newest) {
    await reload(false);
    throw translate('automation.gone');
  }
  const { actions = [], ...stored } = newest;
  return saveCollectionToServer({
    ...{ ...stored, ...unlistedParts(newest) },
    ...{ active: isActive ? 1 : 0, actions: actions.map(sentAgain) },
  });
}
