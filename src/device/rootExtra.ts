import type { DeviceRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { oneByOne } from '../app/waiting';
import { changeDevice } from './changes';
import { getDeviceById } from './lookup';

/** What the server keeps for a device as a whole, in `root_extra`. Sensors on Wi-Fi take their settings from it. */
type RootExtra = Record<string, unknown>;

export function rootExtraOf({ root_extra }: DeviceRecord): RootExtra {
  try {
    const extra = JSON.parse(root_extra || '{}');
    return typeof extra === 'object' && extra !== null ? extra : {};
  } catch {
    // Some kinds keep a plain word there.
    return {};
  }
}

const inTurn = oneByOne();

/**
 * Changes some of it. The server takes all at once: each change starts from what the one before has left.
 * Fails with the server's text, and nothing is changed then.
 */
export const changeRootExtra = (device: DeviceRecord, changes: RootExtra): Promise<void> =>
  inTurn(async () => {
    const known = getDeviceById(device.id) ?? device;
    const root_extra = JSON.stringify({ ...rootExtraOf(known), ...changes });
    await RequestClient.asUser(ApiUrlTable.urlUpdateDeviceRoot(), {
      root_id: device.root_id,
      root_extra,
    });
    appStore.dispatch(changeDevice(device, { root_extra }));
  });
