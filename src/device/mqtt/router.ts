import { currentUser } from '../../app/session';
import type { Dispatch, GetState } from '../../app/store';
import type { MqttMessage } from '../../platform/mqtt/types';
import { devicesOnBench } from '../bench';
import type { Frame } from '../family';
import { addresseeOf } from '../lan/addressee';
import { getDeviceListByTopicPubReceiveMessage } from '../lookup';
import { deviceReplied } from '../replies';
import { getTopicUserInfo } from '../topics';
import { MqttControlNew } from './send';
import { topicReader } from './topics';
import { handlerResponseUser } from './userTopic';

/** A frame is one JSON object; anything else, and a text that could not be opened, is none. */
export function parseFrame(text: string): Frame | undefined {
  try {
    // Answers of mobile operators are passed on with their line breaks.
    const frame = JSON.parse(text.replace(/[\r\n]+/g, ' '));
    return typeof frame === 'object' && frame !== null && !Array.isArray(frame) ? frame : undefined;
  } catch {
    return undefined;
  }
}

/** Hands a message of the broker to its reader: a feature's own topic, the user's, or a device's family. */
export function onMessageReceived(dispatch: Dispatch, _getState: GetState, message: MqttMessage) {
  const { topic, bytes } = message;
  try {
    const reader = topicReader(topic);
    if (reader) return reader(message);

    const user = currentUser();
    if (user && topic === getTopicUserInfo(user.id)) {
      const frame = parseFrame(new TextDecoder().decode(bytes));
      if (frame) dispatch(handlerResponseUser(frame));
      return;
    }

    // Devices of two gateways may share a topic: the one whose keys open the message has spoken.
    const inHouse = getDeviceListByTopicPubReceiveMessage(topic);
    const heardBy = inHouse.length > 0 ? inHouse : devicesOnBench(topic);
    for (const command of new Set(heardBy.map(({ topicsub }) => topicsub))) {
      const devices = heardBy.filter(({ topicsub }) => topicsub === command);
      const [first] = devices;
      const frame = first && parseFrame(MqttControlNew.decryptCmdFromMessage(first, message));
      const device = frame && addresseeOf(devices, frame);
      if (device) return deviceReplied({ device, devices, frame, road: 'mqtt', topic });
    }
  } catch {
    // A message that its reader cannot take must not end the connection.
  }
}
