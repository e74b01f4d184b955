import type { Feature } from '../feature';
import { showFavouritesInCar } from './favourites';
import { deviceShareReducer, timeLimitReducer } from './slices';

export const sharing = {
  slices: { device: deviceShareReducer, timeLimit: timeLimitReducer },
  onHouseLoad: () => showFavouritesInCar(),
} satisfies Feature;
