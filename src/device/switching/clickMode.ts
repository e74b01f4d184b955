import type { DeviceRecord } from '../../app/records';
import { FunctionCustom } from '../kinds/FunctionCustom';
import { isDeviceLan } from '../kinds/gateway';

// Channels can switch back automatically after a set time. Newer firmware also accepts a mode: "off again after on" or
// "on again after off".
const LAST_WIFI_WITHOUT_MODE = 211201;
const LAST_SIM_WITHOUT_MODE = 220421;

export function isSupportClickModeNew({ root_type: kind, version }: DeviceRecord): boolean {
  if (isDeviceLan(kind)) return true;
  if (FunctionCustom.isTypeSim(kind)) return Number(version) > LAST_SIM_WITHOUT_MODE;
  return FunctionCustom.isWifiDevice(kind) && Number(version) > LAST_WIFI_WITHOUT_MODE;
}
