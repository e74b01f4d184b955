import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { askDevice } from '../../device/ask';
import { changeDataExtra } from '../../device/dataExtra';
import { getDeviceById } from '../../device/lookup';
import { RadaCmd } from './RadaCmd';

/** ms: it may have learned the room after all when the person no longer counts on it */
const PATIENCE = 10 * 60_000;

/** Lets a radar learn what the empty room looks like. False when it could not; fails when it never answers. */
export async function sampleRoom(radar: DeviceRecord): Promise<boolean> {
  const command = RadaCmd.cmdGetEnvSample();
  const { result } = await askDevice({ device: radar, command, timeout: PATIENCE });
  if (!equalVal(result, 1)) return false;
  // One on the test bench has no settings on the server.
  const record = getDeviceById(radar.id);
  if (record)
    changeDataExtra(record, (extra) => {
      extra.env = 1;
    }).catch(() => {
      // The radar tells it with each of its reports.
    });
  return true;
}
