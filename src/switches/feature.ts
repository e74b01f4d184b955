import type { Feature } from '../feature';
import { switchFamilies } from './families';
import { settingPhoneSmsReducer, simReducer, TestSimReducer, zelDeviceReducer } from './slices';

export const switches = {
  slices: {
    sim: simReducer,
    phoneSMS: settingPhoneSmsReducer,
    TestSims: TestSimReducer,
    zelDevice: zelDeviceReducer,
  },
  families: switchFamilies,
} satisfies Feature;
