import { CHECK_SHOW_NEW_STORE_LOCAL } from '../app/constants/storageKeys';
import { getLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { openStoreLink } from './links';
import { gameWithRewardReducer, setIsShowNewStore, storeReducer } from './slices';

async function restoreStoreChoice() {
  const choice = await getLocalStorage<{ isShow: 0 | 1 }>(CHECK_SHOW_NEW_STORE_LOCAL);
  if (choice) appStore.dispatch(setIsShowNewStore(choice.isShow));
}

export const store = {
  slices: { gameWithReward: gameWithRewardReducer, store: storeReducer },
  restore: restoreStoreChoice,
  onSignOut: () => void appStore.dispatch(setIsShowNewStore(false)),
  onLink: openStoreLink,
} satisfies Feature;
