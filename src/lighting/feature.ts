import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { lightFamilies } from './families';
import { saveRoot } from './ledRoot';
import { freeButton, lightLinkStores } from './removal';
import { ChildLedListScreen } from './screens/ChildLedListScreen';
import { ChoseListSensor } from './screens/ChoseListSensor';
import { DaliConfigScan } from './screens/DaliConfigScan';
import { DLedControlChildScreen } from './screens/DLedControlChildScreen';
import { DLedControlScreens } from './screens/DLedControlScreens';
import { DLedListChildScreen } from './screens/DLedListChildScreen';
import { DledAddTopicScreen } from './screens/DledAddTopicScreen';
import { DledChangeRootScreen } from './screens/DledChangeRootScreen';
import { DledConfigScreen } from './screens/DledConfigScreen';
import { DledGroupSelection } from './screens/DledGroupSelection';
import { DledRfScreen } from './screens/DledRfScreen';
import { DledTopicScreen } from './screens/DledTopicScreen';
import { GroupDevice } from './screens/GroupDevice';
import { GroupListScreen } from './screens/GroupListScreen';
import { SmartLightDemo } from './screens/SmartLightDemo';
import { SortLampsScreen } from './screens/SortLampsScreen';
import { StairLed2LinesControlScreen } from './screens/StairLed2LinesControlScreen';
import { StairLedLinkPv41Screen } from './screens/StairLedLinkPv41Screen';
import { StairLedSetSensorScreen } from './screens/StairLedSetSensorScreen';
import { MotionStairScreen, StairScreen } from './screens/StairScreen';
import { lampRegistrar } from './setup/saveLamp';
import { DledReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [routes.KEY_DRIVER_LED_CONTROL_SCREEN]: { component: () => DLedControlScreens },
  [routes.KEY_DRIVER_LED_CONTROL_CHILD_SCREEN]: { component: () => DLedControlChildScreen },
  [routes.KEY_DRIVER_LED_LIST_CHILD_SCREEN]: { component: () => DLedListChildScreen },
  [routes.KEY_DRIVER_LED_SORT]: { component: () => SortLampsScreen },
  [routes.KEY_DRIVER_LED_TOPIC_SCREEN]: { component: () => DledTopicScreen },
  [routes.KEY_DRIVER_LED_ADD_TOPIC]: { component: () => DledAddTopicScreen },
  [routes.KEY_DRIVER_LED_GROUP_SELECTION]: { component: () => DledGroupSelection },
  [routes.KEY_DRIVER_LED_GROUP_LIST]: { component: () => GroupListScreen },
  [routes.KEY_DRIVER_LED_GROUP_DETAIL]: { component: () => GroupDevice },
  [routes.KEY_DRIVER_LED_RF]: { component: () => DledRfScreen },
  [routes.KEY_DRIVER_LED_DALI_SCAN]: { component: () => DaliConfigScan },
  [routes.KEY_DRIVER_LED_CHANGE_ROOT_SCREEN]: { component: () => DledChangeRootScreen },
  [routes.KEY_NAME_NAV_DLED_CONFIG]: { component: () => DledConfigScreen },
  [routes.KEY_STAIR_LED_CONTROL_SCREEN]: { component: () => StairLed2LinesControlScreen },
  [routes.KEY_STAIR_LED_CHILD_SCREEN]: { component: () => ChildLedListScreen },
  [routes.KEY_STAIR_LED_SENSOR_SCREEN]: { component: () => StairLedSetSensorScreen },
  [routes.KET_LINK_PV41_SCREEN]: { component: () => StairLedLinkPv41Screen },
  [routes.KEY_NAME_DEMO_SMART_LIGHT]: { component: () => SmartLightDemo },
  [routes.KEY_NAME_STAIR_SCREEN]: { component: () => StairScreen },
  [routes.KEY_NAME_MOTION_STAIR_SCREEN]: { component: () => MotionStairScreen },
  [routes.KEY_NAME_CHOSE_SENSOR_FOR_STAIR_SCREEN]: { component: () => ChoseListSensor },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const lighting = {
  slices: { dLed: DledReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: lightFamilies,
  jobs: [freeButton, saveRoot],
  registrars: { lamp: lampRegistrar },
  linkStores: lightLinkStores,
  screens,
} satisfies Feature;
