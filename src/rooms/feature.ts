import {
  KEY_NAME_ADD_DEVICE_ROOM,
  KEY_NAME_DETAIL_ROOM,
  KEY_NAME_EDIT_ROOM,
  KEY_NAME_SORT_DEVICE_IN_ROOM_SCREEN,
  KEY_NAME_SORT_ROOM,
  KEY_SELECT_ADDRESS_MOVE_DEVICE,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { AddDeviceRoom } from './screens/AddDeviceRoom';
import { DetailRoom } from './screens/DetailRoom';
import { EditRoom } from './screens/EditRoom';
import { SelectAddressMoveDevice } from './screens/SelectAddressMoveDevice';
import { SortDeviceInRoomScreen } from './screens/SortDeviceInRoomScreen';
import { SortRoom } from './screens/SortRoom';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_NAME_DETAIL_ROOM]: { component: () => DetailRoom },
  [KEY_NAME_EDIT_ROOM]: { component: () => EditRoom },
  [KEY_NAME_SORT_DEVICE_IN_ROOM_SCREEN]: { component: () => SortDeviceInRoomScreen },
  [KEY_NAME_ADD_DEVICE_ROOM]: { component: () => AddDeviceRoom },
  [KEY_NAME_SORT_ROOM]: { component: () => SortRoom },
  [KEY_SELECT_ADDRESS_MOVE_DEVICE]: { component: () => SelectAddressMoveDevice },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

/** Screens that show, edit and reorder rooms and their devices. */
export const rooms = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
} satisfies Feature;
