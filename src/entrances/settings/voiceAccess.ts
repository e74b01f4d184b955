import type { DeviceRecord } from '../../app/records';
import { change } from '../../app/server/change';
import { ApiUrlTable } from '../../app/server/urls';
import { inChannels } from '../../device/changes/inDevice';

/** Sets whether voice assistants may open a door or gate. */
export function setVoiceAccess(device: DeviceRecord, isAllowed: boolean) {
  const gg_access = isAllowed ? '1' : '0';
  return change({
    url: ApiUrlTable.urlUpdateDeviceRoot(),
    fields: { root_id: device.root_id, gg_access },
    affects: [inChannels(device, { gg_access })],
  });
}
