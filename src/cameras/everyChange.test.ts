import { linkCamera, unlinkCamera } from '../device/changes/linkedCamera';
import { extraOf } from '../device/records/extraOf';
import { allRooms, inAllDevices, inAllRooms, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { apiAddCameraToRoom, apiUpdateInfoDeviceCamera } from './requests';

const door = () => deviceOf('Shop door');
const camera = () => deviceOf('Driveway camera');
const onDevices = inAllDevices(({ name, camera_info }) => `${name} ${camera_info?.id}`);
const inRooms = inAllRooms(({ name, camera_info }) => `${name} ${camera_info?.id}`);
const links = inAllDevices(
  (device) => `${device.name} ${Object(extraOf(device).camera_info).customLink}`,
);

testChanges(
  {
    'Camera/addToDevice': [onDevices, () => linkCamera(door(), camera())],
    'Camera/deleteFromDevice': [onDevices, () => unlinkCamera(deviceOf('Front door'))],
    'Room/addCamera': [inRooms, () => apiAddCameraToRoom(allRooms()[0]?.id ?? '', camera())],
    'Camera/updateInfo': [
      links,
      () =>
        apiUpdateInfoDeviceCamera(
          camera().id,
          { customLink: 'rtsp://x' },
          { customLink: 'rtsp://x' },
        ),
    ],
  },
  () => linkCamera(deviceOf('Front door'), camera()),
);
