import {
  KEY_AC_TEMPERATURE_LIMITS,
  KEY_AC_TIME_LIMITS,
  KEY_HSRF_CUSTOM_LEARN,
  KEY_NAME_AC,
  KEY_NAME_HOME_CUSTOM_KEY_LIST,
  KEY_NAME_HOME_CUSTOM_USER,
  KEY_NAME_HOME_LEARN_AC,
  KEY_NAME_HOME_REMOTE_CUSTOM_IR,
  KEY_NAME_IR_HUB,
  KEY_NAME_LEARN_AC,
  KEY_NAME_TV,
  KEY_REQUEST_NEW_REMOTE_AC,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import { getAllDeviceByRoom } from '../device/records/lookup';
import type { Feature } from '../feature';
import { ignoreFailure } from '../platform/ignoreFailure';
import { saveAcState } from './acState';
import { isLibraryAc, remoteFamilies } from './families';
import { loadHours } from './limits';
import { HomeAC } from './screens/HomeAC';
import { HomeCustomAC } from './screens/HomeCustomAC';
import { HomeCustomKeyList } from './screens/HomeCustomKeyList';
import { HomeCustomUser } from './screens/HomeCustomUser';
import { HomeRemoteCustom } from './screens/HomeRemoteCustom';
import { HomeTV } from './screens/HomeTV';
import { IRScreen } from './screens/IRScreen';
import { LearnAC } from './screens/LearnAC';
import { ListTimeAndTempLimitControl } from './screens/ListTimeAndTempLimitControl';
import { ListTimeLimitControlAcScreen } from './screens/ListTimeLimitControlAcScreen';
import { RequestNewRemoteAcScreen } from './screens/RequestNewRemoteAcScreen';
import { irReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_NAME_IR_HUB]: { component: () => IRScreen },
  [KEY_NAME_AC]: { component: () => HomeAC },
  [KEY_NAME_TV]: { component: () => HomeTV },
  [KEY_NAME_HOME_REMOTE_CUSTOM_IR]: { component: () => HomeRemoteCustom },
  [KEY_HSRF_CUSTOM_LEARN]: { component: () => HomeRemoteCustom },
  [KEY_NAME_HOME_CUSTOM_USER]: { component: () => HomeCustomUser },
  [KEY_NAME_HOME_CUSTOM_KEY_LIST]: { component: () => HomeCustomKeyList },
  [KEY_NAME_HOME_LEARN_AC]: { component: () => HomeCustomAC },
  [KEY_NAME_LEARN_AC]: { component: () => LearnAC },
  [KEY_AC_TIME_LIMITS]: { component: () => ListTimeLimitControlAcScreen },
  [KEY_AC_TEMPERATURE_LIMITS]: { component: () => ListTimeAndTempLimitControl },
  [KEY_REQUEST_NEW_REMOTE_AC]: { component: () => RequestNewRemoteAcScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const remotes = {
  slices: { ir: irReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: remoteFamilies,
  screens,
  jobs: [saveAcState],
  onHouseLoad: (rooms) => {
    // Load the hours in which each air conditioner may be used. Until they are loaded, it may be used at any time.
    for (const { id } of getAllDeviceByRoom(rooms).filter(isLibraryAc))
      loadHours(id).catch(ignoreFailure);
  },
} satisfies Feature;
