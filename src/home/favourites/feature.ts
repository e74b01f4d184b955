import type { Feature } from '../../feature';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** The devices and scenes that a person has at hand on the home screen. */
export const favourites = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
} satisfies Feature;
