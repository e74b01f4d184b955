import type { DeviceRecord } from '../../app/records';
import { Secure } from '../../app/secure';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { serverNow } from '../../app/time';
import { frameText } from '../../device/frames/frame';
import { getDeviceById, getDeviceListByTopicPub } from '../../device/lookup';
import { deviceReplied } from '../../device/replies';
import type { DoorRoad } from '../../device/roads';
import { joinedId } from './visit';

/** What a person does carries the time, so that nobody can repeat it later. */
function withTime(command: string): string {
  const frame = JSON.parse(command);
  return 'src' in frame ? frameText({ ...frame, time: String(serverNow()) }) : command;
}

/** Gives the command to the server of the door, and its answer to all who listen. */
async function post(door: DeviceRecord, command: string) {
  const { id, root_id, topicpub } = door;
  const answer = await RequestClient.postApiRequestControlDoor(ApiUrlTable.controlDoorV4(), {
    cmd: Secure.base64EncryptByDevicesId(withTime(command), root_id),
  });
  const frame = JSON.parse(Secure.decryptByIdBase64Data(root_id, answer));
  deviceReplied({
    device: getDeviceById(id) ?? door,
    devices: getDeviceListByTopicPub(topicpub),
    frame,
    road: 'wifi',
    topic: topicpub,
  });
}

/** The road to a door in whose own Wi-Fi the phone is. */
export const ownWifiRoad: DoorRoad = {
  joinedId,
  send(device, command) {
    if (device.root_id !== joinedId()) return false;
    // Whoever has asked notices the silence.
    post(device, command).catch(() => {});
    return true;
  },
};
