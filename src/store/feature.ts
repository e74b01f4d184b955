import { KEY_GAME_WITH_REWARDS } from '../app/constants/routes';
import { CHECK_SHOW_NEW_STORE_LOCAL } from '../app/constants/storageKeys';
import { getLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { openStoreLink } from './links';
import { getPopup } from './marketing';
import { GameWithRewardScreen } from './prizes/GameWithRewardScreen';
import { checkPrizeCodeGame } from './prizes/prizes';
import { gameWithRewardReducer, setIsShowNewStore, storeReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

async function restoreStoreChoice() {
  const choice = await getLocalStorage<{ isShow: 0 | 1 }>(CHECK_SHOW_NEW_STORE_LOCAL);
  if (choice) appStore.dispatch(setIsShowNewStore(choice.isShow));
}

export const store = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { gameWithReward: gameWithRewardReducer, store: storeReducer },
  restore: restoreStoreChoice,
  onHomeOpen: ({ id }) => getPopup(id),
  onDevicesAdd: checkPrizeCodeGame,
  screens: {
    [KEY_GAME_WITH_REWARDS]: { component: () => GameWithRewardScreen },
  },
  onSignOut: () => void appStore.dispatch(setIsShowNewStore(false)),
  onLink: openStoreLink,
} satisfies Feature;
