import { FlagGlobal } from '../app/flags';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { answerQuestions } from './ask';
import { isOnBench } from './bench';
import { DeviceStatus } from './DeviceStatus';
import { type DeviceReply, type Frame, familyOf } from './family';
import { getRootType } from './frameKey';
import { DeviceCmd } from './frames/DeviceCmd';
import { handlerMessageInfoDevice } from './info';
import { isDeviceLan } from './lan/gateway';
import { getDeviceListByTopicPub } from './lookup';
import { MqttControlNew } from './mqtt/send';
import { gatewayRoad } from './roads';
import { hasSpoken } from './silence';
import { updateDevices } from './slices/room';

const isReport = (code: unknown) =>
  code === DeviceCmd.CODE_ESP_ONLINE || code === DeviceCmd.CODE_GET_ESP_INFO;

/** A device that counted as offline is back with its first word. True when it was away. */
function bringBack(device: DeviceRecord): boolean {
  const back = getDeviceListByTopicPub(device.topicpub).filter(
    ({ status }) => !status || status === DeviceStatus.DEVICE_OFFLINE,
  );
  for (const record of back) record.status = DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP;
  const shown = FlagGlobal.isWaitAllResponse ? back.filter(isOnBench) : back;
  if (shown.length > 0) appStore.dispatch(updateDevices(shown));
  return back.length > 0;
}

/** Several features may read one code. */
export function addReaders<Reader>(
  readers: Map<number, Reader[]>,
  replies: Readonly<Record<number, Reader>>,
) {
  for (const [code, reader] of Object.entries(replies)) {
    const known = readers.get(Number(code)) ?? [];
    if (!known.includes(reader)) readers.set(Number(code), [...known, reader]);
  }
}

/** By code. */
export type DeviceReplies = Record<number, (reply: DeviceReply) => void>;
const readers = new Map<number, DeviceReplies[number][]>();
export const installDeviceReplies = (replies: DeviceReplies) => addReaders(readers, replies);

/** Phones let each other know on the same topic. Theirs is no word of the device, which may be without power. */
const isSaidByPhone = ({ client_id }: Frame) => client_id !== undefined;

/** Every word of a device passes here, whatever road it came by. */
export function deviceReplied(reply: DeviceReply) {
  const { device, frame, topic } = reply;
  if (isSaidByPhone(frame)) return familyOf(device.root_type)?.onReply?.(reply);
  hasSpoken(device);
  answerQuestions(reply);
  if (isDeviceLan(device.root_type)) return gatewayRoad()?.onReply(reply);

  const wasAway = bringBack(device);
  const code = frame[getRootType(device)];
  const isInfo = isReport(code);
  const onReply = familyOf(device.root_type)?.onReply;
  if (onReply) onReply(reply);
  else if (isInfo) appStore.dispatch(handlerMessageInfoDevice(topic, frame, true));
  for (const read of readers.get(Number(code)) ?? []) read(reply);
  // One word does not tell the state of all channels.
  if (wasAway && !isInfo)
    MqttControlNew.sendCmd(device, DeviceCmd.getCmdGetEspInfo(getRootType(device)));
}
