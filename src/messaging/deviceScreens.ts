import {
  ROOT_TYPE_CAMERA_2V,
  ROOT_TYPE_GATE,
  ROOT_TYPE_GATE_V2,
  ROOT_TYPE_WS_GATE,
} from '../app/constants/kinds';
import {
  KEY_INFO_DEVICE,
  KEY_NAME_DETAIL_ATM_SCREEN,
  KEY_NAME_DETAIL_DOOR,
  KEY_NAME_DETAIL_ELECTRIC_METER_SCREEN,
  KEY_NAME_DOOR,
  KEY_NAME_GATE,
  KEY_NAME_NAV_SMART_LOCK_SCREEN,
  KEY_NAME_NAV_SMART_RIVOLOCK_SCREEN,
  KEY_NAME_PASSWORD_DOOR,
  KEY_NAME_REQUEST_UNLOCK_REMOTE_SLOCK_SCREEN,
  KEY_NAME_VIZO_CAMERA,
} from '../app/constants/routes';
import { equalVal } from '../app/helpers/values';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { screens } from '../app/navigation/screens';
import type { DeviceRecord, Id } from '../app/records';
import { FunctionCustom } from '../device/FunctionCustom';
import type { DeviceScreen } from '../device/screens';

interface Route {
  name: string;
  params?: { deviceId?: Id };
}

/** The device that a screen is about. */
export const getIdDeviceParam = (route?: Route): Id | undefined => route?.params?.deviceId;

const currentRoute = () => RootNavigator.navRef()?.getCurrentRoute() as Route | undefined;

interface Place {
  /** `shown` is the current screen, if it is about the device already; without a name all stays as it is */
  screen: (device: DeviceRecord, shown?: string) => DeviceScreen | undefined;
  /** a screen behind it, from which one goes back to it */
  behind?: string;
}

/** A camera of the vendor's cloud. */
export const isCloudCamera = (kind: string) => kind === ROOT_TYPE_CAMERA_2V;
const isGate = (kind: string) =>
  [ROOT_TYPE_GATE, ROOT_TYPE_WS_GATE, ROOT_TYPE_GATE_V2].includes(kind);
const hasPassword = ({ pass }: DeviceRecord) => !!pass && !equalVal(pass, 0);
/** Who stands before the door or gate on screen has given its password. */
const withPassword =
  (route: DeviceScreen): Place['screen'] =>
  (device, shown) =>
    hasPassword(device) && shown !== route ? KEY_NAME_PASSWORD_DOOR : route;

/** Where to see what a device has told of. For all other kinds that is the screen with their facts. */
const places: [isOfKind: (kind: string) => boolean, place: Place][] = [
  [
    FunctionCustom.isTypeDoor,
    {
      screen: withPassword(KEY_NAME_DOOR),
      behind: KEY_NAME_DETAIL_DOOR,
    },
  ],
  [isGate, { screen: withPassword(KEY_NAME_GATE), behind: KEY_NAME_DETAIL_DOOR }],
  [FunctionCustom.isTypeATM, { screen: () => KEY_NAME_DETAIL_ATM_SCREEN }],
  [FunctionCustom.isTypeElectricMeter, { screen: () => KEY_NAME_DETAIL_ELECTRIC_METER_SCREEN }],
  [
    FunctionCustom.isTypeSlock,
    { screen: () => KEY_NAME_NAV_SMART_LOCK_SCREEN, behind: KEY_INFO_DEVICE },
  ],
  [
    FunctionCustom.isTypeTTSlock,
    { screen: () => KEY_NAME_NAV_SMART_RIVOLOCK_SCREEN, behind: KEY_INFO_DEVICE },
  ],
  [
    isCloudCamera,
    {
      screen: (_, shown) => (shown === KEY_NAME_VIZO_CAMERA ? undefined : KEY_NAME_VIZO_CAMERA),
    },
  ],
];
const facts: Place = { screen: () => KEY_INFO_DEVICE };

/** Opens the screen on which a device's notice is understood. */
export function navigationDevice(device: DeviceRecord) {
  const current = currentRoute();
  if (!current) return;
  const place = places.find(([isOfKind]) => isOfKind(device.root_type))?.[1] ?? facts;
  const shown = equalVal(getIdDeviceParam(current), device.id) ? current.name : undefined;
  if (shown && shown === place.behind) return RootNavigator.goBack();
  const screen = place.screen(device, shown);
  if (screen)
    RootNavigator.navigate(screens.has(screen) ? screen : KEY_INFO_DEVICE, {
      deviceId: device.id,
    });
}

/** Somebody stands at a lock: asks its owner whether to open. */
export function navigationDeviceUnlock(device: DeviceRecord) {
  const current = currentRoute();
  const isLock =
    FunctionCustom.isTypeSlock(device.root_type) || FunctionCustom.isTypeTTSlock(device.root_type);
  if (!isLock || !current) return;
  RootNavigator.navigate(KEY_NAME_REQUEST_UNLOCK_REMOTE_SLOCK_SCREEN, { deviceId: device.id });
}
