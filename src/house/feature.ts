import { ListTimeZone } from '../app/constants/timeZones';
import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { forgetKeptDevices, saveDeviceSuggestStorage } from './keptDevices';
import { getAllHouse, handleDataAllHouse, restoreHouses } from './loading';
import { houseEffects, houseReducer, resetHouse, setListTimeZones } from './slices/house';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const house = {
  slices: { house: houseReducer },
  effects: houseEffects,
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  houseSource: { getAllHouse, handleDataAllHouse },
  restore: restoreHouses,
  onSignIn: () => void appStore.dispatch(setListTimeZones(ListTimeZone)),
  onHouseLoad: () => saveDeviceSuggestStorage(),
  onSignOut: () => {
    for (const { id } of appStore.getState().house.allHouse ?? []) forgetKeptDevices(id);
    appStore.dispatch(resetHouse());
  },
} satisfies Feature;
