import { KEY_NAME_SUGGEST_SCREEN } from '../../app/constants/routes';
import type { Feature } from '../../feature';
import { forgetSuggestion, suggestForHouse } from './daily';
import { SuggestScreen } from './SuggestScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** What the server suggests to do with the devices. */
export const suggestions = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: { [KEY_NAME_SUGGEST_SCREEN]: { component: () => SuggestScreen } },
  onHouseChange: ({ id }) => forgetSuggestion(id),
  onHouseLoad: suggestForHouse,
  onSignOut: () => forgetSuggestion(),
} satisfies Feature;
