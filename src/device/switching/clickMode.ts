import type { DeviceRecord } from '../../app/records';
import { FunctionCustom } from '../FunctionCustom';
import { isDeviceLan } from '../lan/gateway';

// Firmware newer than these versions also accepts a mode: whether a channel switches back from on or from off.
const WIFI_WITH_MODE = 211201;
const SIM_WITH_MODE = 220421;

export function isSupportClickModeNew({ root_type: kind, version }: DeviceRecord): boolean {
  if (isDeviceLan(kind)) return true;
  if (FunctionCustom.isTypeSim(kind)) return Number(version) > SIM_WITH_MODE;
  return FunctionCustom.isWifiDevice(kind) && Number(version) > WIFI_WITH_MODE;
}
