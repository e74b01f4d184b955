import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import { currentHouse } from '../app/session';
import { getAllDeviceByRoom } from '../device/records/lookup';
import type { Feature } from '../feature';
import { AddAlarmVizoCamera } from './alarms/AddAlarmVizoCamera';
import { CustomVizoAlarmScreen } from './alarms/CustomVizoAlarmScreen';
import { ListAlarmVizoCamera } from './alarms/ListAlarmVizoCamera';
import { ScopeAlarmVizoCamera } from './alarms/ScopeAlarmVizoCamera';
import { SetVizoPositionScreen } from './alarms/SetVizoPositionScreen';
import { SoundAlarmVizo } from './alarms/SoundAlarmVizo';
import { signInToCameras, signOutOfCameras } from './cloudAccount';
import { LightBulbScreen } from './detail/LightBulbScreen';
import { VizoSettingBase } from './detail/VizoSettingBase';
import { cameraFamilies } from './families';
import { isCloudCamera } from './info';
import { CameraListToDevice } from './links/CameraListToDevice';
import { PreviewVizoImage } from './pictures/PreviewVizoImage';
import { VizoImageAlarm } from './pictures/VizoImageAlarm';
import { CameraScreen } from './screen/CameraScreen';
import { VizoCamera } from './screen/VizoCamera';
import { APConfigVizo } from './setUp/APConfigVizo';
import { cameraRegistrar } from './setUp/addCamera';
import { addStreamCamera } from './setUp/addStreamCamera';
import { CameraConfig, CameraConfigCustomLink } from './setUp/CameraConfig';
import { VizoCameraConfig, VizoQrConfig } from './setUp/VizoCameraConfig';
import { VizoLanConfig } from './setUp/VizoLanConfig';
import { cameraOrderEffects, restoreCameraOrder, SettingCameraViewReducer } from './slices';
import { MultipleViewRotate } from './tab/MultipleViewRotate';
import { ScrollViewCamera } from './tab/ScrollViewCamera';
import { SortCameraScreen } from './tab/SortCameraScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [routes.KEY_NAME_CAMERA_LIST_TO_DEVICE]: { component: () => CameraListToDevice },
  [routes.KEY_NAME_CAMERA_SCREEN]: { component: () => CameraScreen },
  [routes.KEY_NAME_VIZO_CAMERA]: { component: () => VizoCamera },
  [routes.KEY_NAME_AP_VIZO]: { component: () => APConfigVizo },
  [routes.KEY_NAME_VIZO_LAN_CONFIG]: { component: () => VizoLanConfig },
  [routes.KEY_NAME_VIZO_CONFIG]: { component: () => VizoCameraConfig },
  [routes.KEY_NAME_VIZO_QR_CONFIG]: { component: () => VizoQrConfig },
  [routes.KEY_NAME_CONFIG_CAMERA]: { component: () => CameraConfig },
  [routes.KEY_NAME_CONFIG_CAMERA_CUSTOM_LINK]: { component: () => CameraConfigCustomLink },
  [routes.KEY_NAME_VIZO_IMAGE_ALARM]: { component: () => VizoImageAlarm },
  [routes.KEY_NAME_PREVIEW_VIZO_IMAGE]: { component: () => PreviewVizoImage },
  [routes.KEY_NAME_CAMERA_LIGHT]: { component: () => LightBulbScreen },
  [routes.KEY_NAME_VIZO_SETTING_BASE]: { component: () => VizoSettingBase },
  [routes.KEY_NAME_SET_VIZO_POSITION]: { component: () => SetVizoPositionScreen },
  [routes.KEY_NAME_LIST_ALARM_VIZO_CAMERA]: { component: () => ListAlarmVizoCamera },
  [routes.KEY_NAME_ADD_ALARM_VIZO_CAMERA]: { component: () => AddAlarmVizoCamera },
  [routes.KEY_NAME_SOUND_ALARM_VIZO]: { component: () => SoundAlarmVizo },
  [routes.KEY_NAME_VIZO_ALARM_CUSTOM_SOUND]: { component: () => CustomVizoAlarmScreen },
  [routes.KEY_NAME_SCOPE_ALARM_VIZO_CAMERA]: { component: () => ScopeAlarmVizoCamera },
  [routes.KEY_NAME_VIZO_SORT_CAMERA_VIEW]: { component: () => SortCameraScreen },
  [routes.KEY_NAME_VIZO_MULTIPLE_ROTATE_VIEW_CAMERA]: { component: () => MultipleViewRotate },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {
    [routes.KEY_NAME_VIZO_MULTIPLE_VIEW_CAMERA]: undefined;
  }
}

export const cameras = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: cameraFamilies,
  jobs: [addStreamCamera],
  registrars: { camera: cameraRegistrar },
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
  screens,
  onHouseChange: restoreCameraOrder,
  async onHouseLoad(rooms) {
    // The first house after a sign-in replaces no other one.
    await Promise.all([
      restoreCameraOrder(currentHouse()),
      signInToCameras(getAllDeviceByRoom(rooms).filter(isCloudCamera)),
    ]);
  },
  onSignOut: signOutOfCameras,
} satisfies Feature;
