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
import { translate } from '../../app/texts/translate';
import { type MenuEntry, screenEntry } from '../../components/rows/MenuCard';
import { ownModules } from '../../platform/ownModules';
import { phoneInfo } from '../../platform/phoneInfo';
import { openStorePage, openZalo } from '../links';

/** Version of the JavaScript bundle; always 1, because the bundle is only updated together with the app. */
const CODE_PUSH_VERSION_NUMBER = 1;

export const houseEntries = (): MenuEntry[] => [
  screenEntry('home-city-outline', translate('houseManagement'), KEY_NAME_MANAGE_HOME),
  screenEntry(
    'account-multiple-outline',
    translate('shareDeviceManager'),
    KEY_NAME_MANAGE_SHARE_DEVICE,
  ),
  screenEntry(
    'share-variant-outline',
    translate('shareMultipleDevices'),
    KEY_SHARE_MULTIPLE_SCREEN,
  ),
  screenEntry('shield-home-outline', translate('groupFamily'), KEY_MANAGER_GROUP_THIEF),
  screenEntry('access-point', translate('RFcenter.groupRfTeam'), KEY_NAME_LIST_RF_TEAM),
  screenEntry('qrcode-scan', translate('scanQRScreen'), KEY_NAME_SCAN_QR_SHARE_DEVICE),
  screenEntry('home-export-outline', translate('moveDevice'), KEY_SHARE_DEVICE, {
    KEY: KEY_MOVE_DEVICE,
    title: translate('moveDevice'),
  }),
  screenEntry('wifi-cog', translate('changeWifi'), KEY_NAME_CHANGE_WIFI),
  screenEntry('stairs', translate('updateStairSensors'), KEY_NAME_UPDATE_CBCT),
  screenEntry(
    'lightning-bolt-outline',
    translate('Premium.optimalElectricTitle'),
    KEY_NAME_OPTIMAL_ELECTRIC_USE_SCREEN,
  ),
  ...(isAndroid && ownModules.hasWidgets
    ? [
        screenEntry(
          'widgets-outline',
          translate('collectionWidgetScreen'),
          KEY_NAME_COLLECTION_WIDGET_SCREEN,
        ),
      ]
    : []),
];

export const helpEntries = (): MenuEntry[] => [
  screenEntry('book-open-page-variant-outline', translate('howToUse'), KEY_NAME_HOW_TO_USE),
  screenEntry('line-scan', translate('qrScanInfoDevice'), KEY_NAME_SCAN_QR_GET_INFO_DEVICE),
  { icon: 'chat-question-outline', text: translate('feedback_support'), onPress: openZalo },
  { icon: 'star-outline', text: translate('rateApp.rateAppTitle'), onPress: openStorePage },
];

export const versionEntry = (): MenuEntry => ({
  icon: 'information-outline',
  text: translate('version'),
  sub: `${getAppName()} ${phoneInfo.appVersion} - build ${getBuildNumber()} - cp ${CODE_PUSH_VERSION_NUMBER}`,
});
