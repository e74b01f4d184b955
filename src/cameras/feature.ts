import * as routes from '../app/constants/routes';
import { getAllDeviceByRoom } from '../device/lookup';
import type { Feature } from '../feature';
import { CameraListToDevice } from './CameraListToDevice';
import { signInToCameras, signOutOfCameras } from './cloudAccount';
import { cameraFamilies } from './families';
import { isCloudCamera } from './info';
import { VizoCamera } from './screen/VizoCamera';
import { cameraOrderEffects, restoreCameraOrder, SettingCameraViewReducer } from './slices';
import { MultipleViewRotate } from './tab/MultipleViewRotate';
import { ScrollViewCamera } from './tab/ScrollViewCamera';
import { SortCameraScreen } from './tab/SortCameraScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const cameras = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: cameraFamilies,
  slices: { SettingCameraView: SettingCameraViewReducer },
  effects: cameraOrderEffects,
  tabs: {
    [routes.KEY_NAME_VIZO_MULTIPLE_VIEW_CAMERA]: {
      component: () => ScrollViewCamera,
      label: 'camera.tab',
      icon: 'cctv',
      order: 90,
      isPresent: (state) => state.setting.isShowMultipleViewCamera,
    },
  },
  screens: {
    [routes.KEY_NAME_CAMERA_LIST_TO_DEVICE]: { component: () => CameraListToDevice },
    [routes.KEY_NAME_VIZO_CAMERA]: { component: () => VizoCamera },
    [routes.KEY_NAME_VIZO_SORT_CAMERA_VIEW]: { component: () => SortCameraScreen },
    [routes.KEY_NAME_VIZO_MULTIPLE_ROTATE_VIEW_CAMERA]: { component: () => MultipleViewRotate },
  },
  onHouseChange: restoreCameraOrder,
  onHouseLoad: (rooms) => signInToCameras(getAllDeviceByRoom(rooms).filter(isCloudCamera)),
  onSignOut: signOutOfCameras,
} satisfies Feature;
