import type { Feature } from '../feature';
import { ConfigDeviceBluetoothReducer } from './slices';

export const onboarding = {
  slices: { ConfigDeviceBluetooth: ConfigDeviceBluetoothReducer },
} satisfies Feature;
