import { ROOT_TYPE_RF_DOOR_BELL } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { MQTTControl } from '../../device/mqtt/send';
import { tellHub } from '../../device/radio/hubs';
import { getListHsrfOfDoorBell, type RfHub } from '../../device/radio/requests';
import { getTypeSerial, serialOf } from '../../device/radio/serials';
import { orderDevice } from '../../device/settings';
import type { RfSetting } from './replies';

const VOLUME = 12;
/** `sn` of the hub itself */
const HUB = 2;
/** A hub plays a tone. */
export const toneCommand = (tone: string) => HsrfCmd.cmdSetRfChildSetting(HUB, 0, VOLUME, tone, 1);

const numberOf = ({ root_type }: DeviceRecord) => getTypeSerial('id', root_type);

/** Asks the hub how it sounds for a radio device. */
export const soundQuestion = (device: DeviceRecord) =>
  HsrfCmd.cmdGetInfoVolumeAndSound(serialOf(device), numberOf(device));

/** The hubs of a door bell; none when only its own record is known. */
async function hubsOf(device: DeviceRecord): Promise<RfHub[]> {
  if (device.root_type !== ROOT_TYPE_RF_DOOR_BELL) return [];
  try {
    return (await getListHsrfOfDoorBell(device.root_id)).data ?? [];
  } catch {
    return [];
  }
}

/**
 * Changes how a radio device is heard. It is set at every hub at which a door bell rings; rejects with a text for
 * the person when one of them has not taken it.
 */
export async function setSound(device: DeviceRecord, changes: Partial<RfSetting>) {
  const setting = device.rf_setting;
  if (!setting) return;
  const { rawVolume, music, led } = { ...setting, ...changes };
  const command = HsrfCmd.cmdSetRfChildSetting(
    serialOf(device),
    numberOf(device),
    rawVolume,
    music,
    led,
  );
  const hubs = await hubsOf(device);
  // Hubs that the server has named may stand outside this house, and have no name here.
  const all = hubs.map((hub) => ({
    device: { ...hub, name: device.name } as DeviceRecord,
    ...{ command, send: () => tellHub(hub, command) },
  }));
  await Promise.all(
    (all.length > 0 ? all : [{ device, command, send: MQTTControl.send }]).map(orderDevice),
  );
}
