import { ROOT_TYPE_RF_DOOR_BELL } from '../../app/constants/kinds';
import type { JobType } from '../../app/outbox/job';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { requestReply } from '../../device/deviceRequest';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { findTarget, type JobTarget } from '../../device/loadedHouse';
import { getDeviceById, getDeviceListByTopicSub } from '../../device/lookup';
import { getListRfHubChildDoorBell } from '../../device/radio/requests';
import { getTypeSerial, serialOf } from '../../device/radio/serials';
import { isRadioDevice } from './hubStore';

/** The radio devices that the server assigns to a hub. Doorbells can have several hubs, so only it knows theirs. */
async function devicesOf({ root_id, topicsub }: DeviceRecord): Promise<DeviceRecord[]> {
  const { data } = await getListRfHubChildDoorBell(root_id);
  const others = getDeviceListByTopicSub(topicsub).filter(
    ({ root_type }) => isRadioDevice(root_type) && root_type !== ROOT_TYPE_RF_DOOR_BELL,
  );
  return [...others, ...(data ?? []).flatMap(({ id }) => getDeviceById(id) ?? [])];
}

/**
 * Pairs a hub with the radio devices of the house again, because a reset has deleted them: it would ignore a smoke alarm.
 * `deviceId`: the hub
 */
export const pairAgain: JobType<JobTarget> = {
  name: 'pairRadioDevices',
  key: ({ deviceId }) => `radio devices ${deviceId}`,
  async run({ data }) {
    const hub = findTarget(data);
    if (!hub) return;
    for (const device of await devicesOf(hub)) {
      const type = getTypeSerial('id', device.root_type);
      // A hub that wasn't reset rejects devices that it still knows.
      await requestReply({
        device: hub,
        command: HsrfCmd.cmdAddDeviceNearby(hub, serialOf(device), type),
      });
    }
  },
  title: ({ deviceName }) => translate('RFcenter.pairAgain', { name: deviceName }),
};
