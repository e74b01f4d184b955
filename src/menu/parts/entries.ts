import {
  KEY_MANAGER_GROUP_THIEF,
  KEY_NAME_CHANGE_WIFI,
  KEY_NAME_COLLECTION_WIDGET_SCREEN,
  KEY_NAME_HOW_TO_USE,
  KEY_NAME_LIST_RF_TEAM,
  KEY_NAME_MANAGE_HOME,
  KEY_NAME_MANAGE_SHARE_DEVICE,
  KEY_NAME_OPTIMAL_ELECTRIC_USE_SCREEN,
  KEY_NAME_SCAN_QR_GET_INFO_DEVICE,
  KEY_NAME_SCAN_QR_SHARE_DEVICE,
  KEY_NAME_UPDATE_CBCT,
  KEY_SHARE_DEVICE,
  KEY_SHARE_MULTIPLE_SCREEN,
} from '../../app/constants/routes';
import { KEY_MOVE_DEVICE } from '../../app/constants/sharing';
import { getAppName, getBuildNumber, isAndroid } from '../../app/helpers/phone';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Route, Values } from '../../app/navigation/routes';
import { translate } from '../../app/texts/translate';
import { ownModules } from '../../platform/ownModules';
import { phoneInfo } from '../../platform/phoneInfo';
import { openStorePage, openZalo } from '../links';
import type { MenuEntry } from './MenuCard';

/** A row that opens a screen. */
export const place = <Name extends Route>(
  icon: string,
  text: string,
  route: Name,
  ...params: Values<Name>
): MenuEntry => ({
  icon,
  text,
  route,
  onPress: () => RootNavigator.navigate(route, ...params),
});

/** Number of the script that runs; builds bring their own, which is the first. */
const CODE_PUSH_VERSION_NUMBER = 1;

const houses = () => place('home-city-outline', translate('houseManagement'), KEY_NAME_MANAGE_HOME);
const sharing = () => [
  place('account-multiple-outline', translate('shareDeviceManager'), KEY_NAME_MANAGE_SHARE_DEVICE),
  place('share-variant-outline', translate('shareMultipleDevices'), KEY_SHARE_MULTIPLE_SCREEN),
  place('shield-home-outline', translate('groupFamily'), KEY_MANAGER_GROUP_THIEF),
  place('access-point', translate('RFcenter.groupRfTeam'), KEY_NAME_LIST_RF_TEAM),
];
const moving = () =>
  place('home-export-outline', translate('moveDevice'), KEY_SHARE_DEVICE, {
    KEY: KEY_MOVE_DEVICE,
    title: translate('moveDevice'),
  });
const wifi = () => place('wifi-cog', translate('changeWifi'), KEY_NAME_CHANGE_WIFI);
const stairSensors = () => place('stairs', translate('updateStairSensors'), KEY_NAME_UPDATE_CBCT);
const widget = () =>
  isAndroid && ownModules.hasWidgets
    ? [
        place(
          'widgets-outline',
          translate('collectionWidgetScreen'),
          KEY_NAME_COLLECTION_WIDGET_SCREEN,
        ),
      ]
    : [];
const receiving = () =>
  place('qrcode-scan', translate('scanQRScreen'), KEY_NAME_SCAN_QR_SHARE_DEVICE);

const guides = () =>
  place('book-open-page-variant-outline', translate('howToUse'), KEY_NAME_HOW_TO_USE);
const deviceLabel = () =>
  place('line-scan', translate('qrScanInfoDevice'), KEY_NAME_SCAN_QR_GET_INFO_DEVICE);
const support = (): MenuEntry => ({
  icon: 'chat-question-outline',
  text: translate('feedback_support'),
  onPress: openZalo,
});
const rating = (): MenuEntry => ({
  icon: 'star-outline',
  text: translate('rateApp.rateAppTitle'),
  onPress: openStorePage,
});

export const versionEntry = (): MenuEntry => ({
  icon: 'information-outline',
  text: translate('version'),
  sub: `${getAppName()} ${phoneInfo.appVersion} - build ${getBuildNumber()} - cp ${CODE_PUSH_VERSION_NUMBER}`,
});

/** Houses, sharing and devices, as the menu tab has them. */
export const houseEntries = () => [
  houses(),
  ...sharing(),
  receiving(),
  moving(),
  wifi(),
  stairSensors(),
  place(
    'lightning-bolt-outline',
    translate('Premium.optimalElectricTitle'),
    KEY_NAME_OPTIMAL_ELECTRIC_USE_SCREEN,
  ),
  ...widget(),
];
export const helpEntries = () => [guides(), deviceLabel(), support(), rating()];

/** The same places, grouped for a screen of their own. */
export const managerEntries = () => [
  houses(),
  ...sharing(),
  stairSensors(),
  ...widget(),
  moving(),
  receiving(),
  wifi(),
];
export const searchEntries = () => [deviceLabel(), guides(), support(), versionEntry(), rating()];
