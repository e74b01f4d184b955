import type { Feature } from '../../feature';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** The house's picture at the top of the home screen, and what was chosen to stand there. */
export const header = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
} satisfies Feature;
