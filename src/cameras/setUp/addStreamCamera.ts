import { ROOT_TYPE_CAMERA } from '../../app/constants/kinds';
import { type JobType, sendUnlessDone } from '../../app/outbox/job';
import type { DeviceRecord, Id } from '../../app/records';
import { myToken } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { loadRooms } from '../../device/house/inRooms';
import { getAllDeviceByRoom } from '../../device/records/lookup';
import { completeSetup } from '../../device/setup/complete';
import { addDeviceRootWithData } from '../../device/setup/registration';
import { deleteDeviceRoot } from '../../device/setup/removal';
import type { CameraInfo } from '../info';
import { saveStreamInfo } from '../requests';

type AddedCamera = Pick<DeviceRecord, 'id' | 'root_id'>;

interface NewCamera {
  houseId: string;
  name: string;
  info: CameraInfo;
  /** Ids of the devices that the house had before. */
  before: readonly Id[];
  /** The record on the server, whose connection data isn't encrypted yet. */
  added?: AddedCamera;
}

/**
 * Adds a stream camera to a house, and then encrypts its connection data on the server. This takes two requests,
 * because the key is derived from the root id that the server assigns.
 */
export const addStreamCamera: JobType<NewCamera, string> = {
  name: 'addStreamCamera',
  key: ({ houseId, name }) => `new camera ${houseId} ${name}`,
  async run(job) {
    const { houseId, name, info, before } = job.data;
    let { added } = job.data;
    let message = '';
    if (!added) {
      let found: DeviceRecord | undefined;
      const reply = await sendUnlessDone(job, {
        send: () =>
          addDeviceRootWithData({
            token_id: myToken(),
            name,
            type: ROOT_TYPE_CAMERA,
            home_id: houseId,
            data_extra: JSON.stringify({ camera_info: info }),
          }),
        async isDone() {
          found = getAllDeviceByRoom(await loadRooms(houseId)).find(
            (device) =>
              device.root_type === ROOT_TYPE_CAMERA &&
              !before.includes(device.id) &&
              (!name || device.name === name),
          );
          return !!found;
        },
      });
      const record = reply?.data[0] ?? (found as DeviceRecord);
      message = reply?.message ?? '';
      added = { id: record.id, root_id: record.root_id };
      await job.save({ added });
      completeSetup(record.root_id, { created: [record], houseId });
    }
    await saveStreamInfo(added, info);
    return message || translate('configComplete');
  },
  async undo({ data: { added } }) {
    if (added) await deleteDeviceRoot(added.root_id);
  },
  title: ({ name }) => translate('job.saveDevice', { name }),
  addsDeviceTo: ({ houseId }) => houseId,
};
