import { ROOT_TYPE_CAMERA_2V } from '../app/constants/kinds';
import * as routes from '../app/constants/routes';
import { getAllDeviceByRoom } from '../device/lookup';
import type { Feature } from '../feature';
import { CameraListToDevice } from './CameraListToDevice';
import { signInToCameras, signOutOfCameras } from './cloudAccount';
import { cameraFamilies } from './families';
import { VizoCamera } from './screen/VizoCamera';
import { SettingCameraViewReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const cameras = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: cameraFamilies,
  slices: { SettingCameraView: SettingCameraViewReducer },
  screens: {
    [routes.KEY_NAME_CAMERA_LIST_TO_DEVICE]: { component: () => CameraListToDevice },
    [routes.KEY_NAME_VIZO_CAMERA]: { component: () => VizoCamera },
  },
  onHouseLoad: (rooms) =>
    signInToCameras(
      getAllDeviceByRoom(rooms).filter(({ root_type }) => root_type === ROOT_TYPE_CAMERA_2V),
    ),
  onSignOut: signOutOfCameras,
} satisfies Feature;
