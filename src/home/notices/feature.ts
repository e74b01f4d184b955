import type { Feature } from '../../feature';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** What the home screen tells of: what waits for the user, and what the maker has to say. */
export const notices = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
} satisfies Feature;
