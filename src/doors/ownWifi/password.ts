import { getRandomBytes } from 'expo-crypto';
import type { DeviceRecord } from '../../app/records';
import { askDevice, sendToDevice } from '../../device/ask';
import { addMeta } from '../../device/changes';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { metaEntry } from '../../device/metaEntry';
import { isOwenDevice } from '../../device/rights';
import { ERROR_CODE_DOOR } from '../../entrances/errors';
import { DoorMetaKey } from '../codes';
import { DoorCmd } from '../commands';

/** Password of the Wi-Fi that the door opens itself; the server keeps it for those who may use the door. */
export const wifiPasswordOf = (door: DeviceRecord): string | undefined =>
  metaEntry(door, DoorMetaKey.PASS_WIFI)?.value;

/** Is the way over its own Wi-Fi offered on its screen? It can be hidden in its settings. */
export const offersOwnWifi = (door: DeviceRecord): boolean =>
  extraOf(door).isShowFunctionConnectWifi !== false;

const DIGITS = 13;
const newPassword = () => Array.from(getRandomBytes(DIGITS), (byte) => byte % 10).join('');

/** root ids of the doors that know it since the app was started */
const told = new Set<string>();

/**
 * Sees to it that a door without Bluetooth has a password for its own Wi-Fi, which is the way to it when the
 * internet is gone. A new one counts once the door has taken it.
 */
export async function secureOwnWifi(door: DeviceRecord) {
  const { root_id: id } = door;
  if (!FunctionCustom.isTypeDoorOnlyWifi(door.root_type) || !isOwenDevice(door) || told.has(id))
    return;
  told.add(id);
  const known = wifiPasswordOf(door);
  const password = known ?? newPassword();
  try {
    const command = DoorCmd.setWifiPassword(door, password);
    const { result } = await askDevice({ device: door, command, send: sendToDevice });
    if (ERROR_CODE_DOOR.includes(result)) told.delete(id);
    else if (!known) await addMeta(door, DoorMetaKey.PASS_WIFI, password);
  } catch {
    // It is told when it is asked for its state the next time.
    told.delete(id);
  }
}
