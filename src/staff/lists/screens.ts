import * as routes from '../../app/constants/routes';
import type { Feature } from '../../feature';
import {
  ListDeviceElMeterDefaultScreen,
  ListDeviceOfDefaultUserScreen,
  ListDeviceSwOfDefaultUserScreen,
} from './BenchListScreen';

export const lists = {
  [routes.KEY_LIST_DEVICE_OF_DEFAULT_USER]: { component: () => ListDeviceOfDefaultUserScreen },
  [routes.KEY_LIST_DEVICE_ELMETER_DEFAULT_USER]: {
    component: () => ListDeviceElMeterDefaultScreen,
  },
  [routes.KEY_LIST_DEVICE_SW_OF_DEFAULT_USER]: { component: () => ListDeviceSwOfDefaultUserScreen },
} satisfies Feature['screens'];
