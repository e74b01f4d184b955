import { ROOT_TYPE_RF_DOOR_BELL } from '../../app/constants/kinds';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { askDevice } from '../../device/ask';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { MQTTControl } from '../../device/mqtt/send';
import { askHub } from './hubs';
import type { RfSetting } from './replies';
import { getListHsrfOfDoorBell, type RfHub } from './requests';
import { getTypeSerial, serialOf } from './serials';

const numberOf = ({ root_type }: DeviceRecord) => getTypeSerial('id', root_type);

/** Asks the hub how it sounds for a radio device. */
export const askSound = (device: DeviceRecord) =>
  MQTTControl.send(device, HsrfCmd.cmdGetInfoVolumeAndSound(serialOf(device), numberOf(device)));

/** The hubs of a door bell; none when only its own record is known. */
async function hubsOf(device: DeviceRecord): Promise<RfHub[]> {
  if (device.root_type !== ROOT_TYPE_RF_DOOR_BELL) return [];
  try {
    return (await getListHsrfOfDoorBell(device.root_id)).data ?? [];
  } catch {
    return [];
  }
}

/** Changes how a radio device is heard. It is set at every hub at which a door bell rings. */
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
  const answers = await Promise.allSettled(
    hubs.length > 0
      ? hubs.map((hub) => askHub(hub, command))
      : [askDevice({ device, command, send: MQTTControl.send })],
  );
  if (answers.every(({ status }) => status === 'rejected'))
    flashMessageShowError(translate('deviceSilent', { nameDevice: device.name }));
}
