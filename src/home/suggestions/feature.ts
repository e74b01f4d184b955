import { KEY_NAME_SUGGEST_SCREEN } from '../../app/constants/routes';
import type { RoutesOf } from '../../app/navigation/routes';
import { appStore } from '../../app/store';
import type { Feature } from '../../feature';
import { ACTION_SUGGEST_DONE, addUserActionClickSuggest } from '../requests';
import { forgetSuggestion, removeSuggestionFromCache, suggestForHouse } from './daily';
import { SuggestScreen } from './SuggestScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = { [KEY_NAME_SUGGEST_SCREEN]: { component: () => SuggestScreen } };

declare module '../../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

/** Suggestions from the server on how to use the devices. */
export const suggestions = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
  onSuggestionDone(rootId) {
    const { idSuggestSelect, actionDone } = appStore.getState().suggest;
    if (idSuggestSelect && !actionDone)
      addUserActionClickSuggest([idSuggestSelect], ACTION_SUGGEST_DONE, rootId);
  },
  onSuggestedTimerSave: ({ id, houseId }) =>
    void appStore.dispatch(removeSuggestionFromCache(id, houseId)),
  onHouseChange: (house) => forgetSuggestion(house?.id),
  onHouseLoad: suggestForHouse,
  onSignOut: () => forgetSuggestion(),
} satisfies Feature;
