import * as route from '../app/constants/routes';
import { CommonDataStatic } from '../bluetooth/flags';
import { STEP_2_SAVE_SEVER } from '../device/lan/slices';
import type { Feature } from '../feature';
import { ApConfigScreen } from './accessPoint/ApConfigScreen';
import { BluetoothConfig } from './bluetooth/BluetoothConfig';
import { ConfigErrorScreen } from './common/ConfigErrorScreen';
import { ListTypeDeviceToConfig } from './entry/ListTypeDeviceToConfig';
import { GatewayChildConfig } from './gateways/GatewayChildConfig';
import { GatewayConfigurationSelector } from './gateways/GatewayConfigurationSelector';
import { GatewayScreen } from './gateways/GatewayScreen';
import { LanConfig } from './gateways/LanConfig';
import { ShowNoDeviceHsScreen } from './gateways/ShowNoDeviceHsScreen';
import { ConfigDeviceBluetoothReducer } from './slices';
import { SmartConfigScreen } from './smartConfig/SmartConfigScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** How new devices come into the house. */
export const onboarding = {
  slices: { ConfigDeviceBluetooth: ConfigDeviceBluetoothReducer },
  effects: {
    SET_STEP_CONFIG_GATEWAY_CHILD: ({ step }) => {
      if (step === STEP_2_SAVE_SEVER) CommonDataStatic.isConfiguring = false;
    },
  },
  screens: {
    [route.KEY_NAME_LIST_DEVICE_CONFIG]: { component: () => ListTypeDeviceToConfig },
    [route.KEY_NAME_CONFIG_ERRORS]: { component: () => ConfigErrorScreen },
    [route.KEY_NAME_AP_CONFIG]: { component: () => ApConfigScreen },
    [route.KEY_NAME_SMART_CONFIG]: { component: () => SmartConfigScreen },
    [route.KEY_NAME_BLUETOOTH_CONFIG]: { component: () => BluetoothConfig },
    [route.KEY_NAME_LAN_CONFIG_SCREEN]: { component: () => LanConfig },
    [route.KEY_NAME_GATEWAY]: { component: () => GatewayScreen },
    [route.KEY_NAME_GATEWAY_CONFIG_SELECTOR]: { component: () => GatewayConfigurationSelector },
    [route.KEY_NAME_GATEWAY_CHILD_CONFIG_SCREEN]: { component: () => GatewayChildConfig },
    [route.KEY_SHOW_NO_HS_DEVICE_SCREEN]: { component: () => ShowNoDeviceHsScreen },
  },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
} satisfies Feature;
