import type { RoutesOf } from '../app/navigation/routes';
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

const screens = { ...labels, ...lists, ...meters, ...switchTools, ...factory };

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

/** Tools of the maker's staff: labels, agencies, and the test bench. */
export const staff = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
} satisfies Feature;
