import { KEY_NAME_GATEWAY } from '../app/constants/routes';
import type { Feature } from '../feature';
import { GatewayScreen } from './gateways/GatewayScreen';
import { ConfigDeviceBluetoothReducer } from './slices';

export const onboarding = {
  slices: { ConfigDeviceBluetooth: ConfigDeviceBluetoothReducer },
  screens: { [KEY_NAME_GATEWAY]: { component: () => GatewayScreen } },
} satisfies Feature;
