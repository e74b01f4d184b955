import type { Feature } from '../feature';
import { showFavouritesInCar } from './favourites';
import { deviceShareReducer, timeLimitReducer } from './slices';
import { en } from './texts/en';

export const sharing = {
  slices: { device: deviceShareReducer, timeLimit: timeLimitReducer },
  texts: { en: () => en, vi: () => en },
  onHouseLoad: () => showFavouritesInCar(),
} satisfies Feature;
