import type { Feature } from '../feature';
import { themeReducer } from './theme/theme';

/** What the app layer itself brings: the slices that no single feature owns. */
export const app = {
  slices: { theme: themeReducer },
} satisfies Feature;
