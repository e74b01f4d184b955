import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { familyOf } from '../device/family/family';
import { extraOf } from '../device/records/extraOf';
import { currentDevices, getDeviceListByRootID } from '../device/records/lookup';
import { ignoreFailure } from '../platform/ignoreFailure';

/** Lets the buttons of a switch that was reset control the same lamps as before. The lamps still have the links. */
export async function restoreLampLinks({ root_id }: DeviceRecord) {
  for (const channel of getDeviceListByRootID(root_id)) {
    const { netkey } = (extraOf(channel).led_swv3 ?? {}) as { netkey?: Numeric };
    const lamp = netkey && currentDevices().find((one) => equalVal(extraOf(one).netkey, netkey));
    const { groups, links } = (lamp && familyOf(lamp.root_type)) || {};
    const root = lamp && groups?.rootOf(lamp);
    if (root) await links?.restore?.(root, channel).catch(ignoreFailure);
  }
}
