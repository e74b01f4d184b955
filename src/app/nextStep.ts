import { isIos } from './helpers/phone';
import {
  openBluetoothSetting,
  openDetailApp,
  openSettingBleMyApp,
  openWifiSetting,
} from './permissions';
import { type TextKey, translate } from './texts/translate';

/** What a person can do at once about what a banner tells. */
export interface NextStep {
  text: string;
  onPress: () => void;
}

/** For what went wrong with a request to a device or a server. */
export const tryAgain = (again: () => unknown): NextStep => ({
  text: translate('retry'),
  onPress: () => void again(),
});

const passing: readonly TextKey[] = ['noInternetText', 'noAnswerNotDone', 'error_load_data'];
/** Whether what went wrong may well work a moment later. */
export const mayPass = (said: string) => passing.some((key) => said === translate(key));

const openApp = isIos ? openSettingBleMyApp : openDetailApp;

/** The page of the phone's settings that helps, by what is said. */
const pages: Partial<Record<TextKey, () => void>> = {
  noInternetText: openWifiSetting,
  warningNotInternet: openWifiSetting,
  noNetWork: openWifiSetting,
  'voice.noInternet': openWifiSetting,
  'voice.noNetwork': openWifiSetting,
  'bluetooth.turnOn': openBluetoothSetting,
  'bluetooth.turnOnToScan': openBluetoothSetting,
  'bluetooth.needsLocation': openApp,
  'door.permissionNearDevice': openApp,
  cameraNotAllowed: openApp,
  'motel.accessLibrary': openApp,
};

export function stepAfter(said: string): NextStep | undefined {
  for (const [key, onPress] of Object.entries(pages))
    if (said && said === translate(key as TextKey))
      return {
        text: translate(
          onPress === openBluetoothSetting
            ? 'permission.turnOnBluetooth'
            : 'permission.openSetting',
        ),
        onPress,
      };
  return undefined;
}
