import {
  CATEGORY_AC,
  CATEGORY_CUSTOM_AC,
  CATEGORY_CUSTOM_RF,
  CATEGORY_CUSTOM_TV,
  CATEGORY_CUSTOM_USER,
  CATEGORY_TV,
} from '../app/constants/remotes';
import {
  KEY_HSRF_CUSTOM_LEARN,
  KEY_INFO_DEVICE,
  KEY_NAME_AC,
  KEY_NAME_HOME_CUSTOM_USER,
  KEY_NAME_HOME_LEARN_AC,
  KEY_NAME_HOME_REMOTE_CUSTOM_IR,
  KEY_NAME_TV,
} from '../app/constants/routes';
import type { DeviceRecord } from '../app/records';
import { categoryOf, isKeyList } from './keys';

const routes: Partial<Record<number, string>> = {
  [CATEGORY_AC]: KEY_NAME_AC,
  [CATEGORY_TV]: KEY_NAME_TV,
  [CATEGORY_CUSTOM_TV]: KEY_NAME_TV,
  [CATEGORY_CUSTOM_USER]: KEY_NAME_HOME_REMOTE_CUSTOM_IR,
  [CATEGORY_CUSTOM_AC]: KEY_NAME_HOME_LEARN_AC,
  [CATEGORY_CUSTOM_RF]: KEY_HSRF_CUSTOM_LEARN,
};

/** The screen of a remote. One of a sort that this app does not know still has its information page. */
export const routeOfRemote = (device: DeviceRecord): string =>
  isKeyList(device) ? KEY_NAME_HOME_CUSTOM_USER : (routes[categoryOf(device)] ?? KEY_INFO_DEVICE);
