import { ROOT_TYPE_CAMERA } from '../../app/constants/kinds';
import { type JobType, sendUnlessDone } from '../../app/outbox/job';
import type { DeviceRecord } from '../../app/records';
import { myToken } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { loadRooms } from '../../device/house/inRooms';
import { openCameraInfo } from '../../device/records/cameraInfo';
import { getAllDeviceByRoom } from '../../device/records/lookup';
import { completeSetup } from '../../device/setup/complete';
import { addDeviceRootWithData } from '../../device/setup/registration';
import { deleteDeviceRoot } from '../../device/setup/removal';
import { type CameraInfo, getCameraByDevice } from '../info';
import { saveStreamInfo } from '../requests';

/** Where the stream comes from, without the login. The server may return a port that isn't encrypted as a number. */
const addressOf = ({ customLink, domain, port }: CameraInfo) =>
  customLink?.replace(/\/\/.*@/, '//') || `${domain}:${port}`.replace(/\s/g, '');

/** Finds the camera if the house already has it, for example with the password from before a reset. */
export const findStreamCamera = (devices: readonly DeviceRecord[], info: CameraInfo) =>
  devices.find((device) => {
    const known = getCameraByDevice(device);
    return device.root_type === ROOT_TYPE_CAMERA && !!known && addressOf(known) === addressOf(info);
  });

async function findOnServer(houseId: string, info: CameraInfo) {
  const cameras = getAllDeviceByRoom(await loadRooms(houseId)).filter(
    ({ root_type }) => root_type === ROOT_TYPE_CAMERA,
  );
  for (const camera of cameras) openCameraInfo(camera);
  return findStreamCamera(cameras, info);
}

type AddedCamera = Pick<DeviceRecord, 'id' | 'root_id'>;

interface NewCamera {
  houseId: string;
  name: string;
  info: CameraInfo;
  /** The record on the server, whose connection data isn't encrypted yet. */
  added?: AddedCamera;
}

/**
 * Adds a stream camera to a house, and then encrypts its connection data on the server. This takes two requests,
 * because the key is derived from the root id that the server assigns. If the house already has the camera, only changes
 * its login.
 */
export const addStreamCamera: JobType<NewCamera, string> = {
  name: 'addStreamCamera',
  key: ({ houseId, info }) => `new camera ${houseId} ${addressOf(info)}`,
  async run(job) {
    const { houseId, name, info } = job.data;
    let { added } = job.data;
    let message = '';
    if (!added) {
      let found = await findOnServer(houseId, info);
      if (found && job.sentAt === undefined) {
        // It was reset, or the user has added it again because the first time took long.
        await saveStreamInfo(found, info);
        return translate('camera.passwordSaved');
      }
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
          found = await findOnServer(houseId, info);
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
