import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { getCollectionBaseSuggestInLocal, keepFavouriteScenes } from './loading';
import type { CollectionRecord } from './records';
import { collectionReducer, setCollectionBase } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const automation = {
  slices: { collection: collectionReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  onHouseChange(house) {
    appStore.dispatch(setCollectionBase(null));
    return getCollectionBaseSuggestInLocal(house);
  },
  onStartReply({ dataScene }, { id }) {
    if (!dataScene) return;
    appStore.dispatch(setCollectionBase((dataScene.dataGroupAction ?? []) as CollectionRecord[]));
    keepFavouriteScenes((dataScene.dataGroupActionSuggest ?? []) as CollectionRecord[], id);
  },
} satisfies Feature;
