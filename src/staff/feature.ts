import type { Feature } from '../feature';
import { factory } from './factory/screens';
import { labels } from './labels/screens';
import { lists } from './lists/screens';
import { meters } from './meters/screens';
import { switchTools } from './switches/screens';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** Tools of the maker's staff: labels, agencies, and the test bench. */
export const staff = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: { ...labels, ...lists, ...meters, ...switchTools, ...factory },
} satisfies Feature;
