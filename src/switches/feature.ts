import type { Feature } from '../feature';
import { switchFamilies } from './families';
import { settingPhoneSmsReducer, simReducer, TestSimReducer, zelDeviceReducer } from './slices';
import { en } from './texts/en';

export const switches = {
  slices: {
    sim: simReducer,
    phoneSMS: settingPhoneSmsReducer,
    TestSims: TestSimReducer,
    zelDevice: zelDeviceReducer,
  },
  families: switchFamilies,
  texts: { en: () => en, vi: () => en },
} satisfies Feature;
