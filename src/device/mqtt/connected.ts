import { ROOT_TYPE_VORN_SMS_V2 } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { appStore, type Dispatch, type Effect } from '../../app/store';
import type { MqttConnection } from '../../platform/mqtt/types';
import { isDeviceLanChild } from '../lan/gateway';
import { getAllDeviceByRoom } from '../lookup';
import { addTopicSub } from '../slices/room';
import { getDeviceState } from '../stateRound';
import { subscribeTopics } from './send';

/** The topics on which something is said that concerns the record. */
const topicsOf = ({ root_type: kind, data_extra: extra, ...device }: DeviceRecord) => [
  ...((kind === ROOT_TYPE_VORN_SMS_V2 && extra && extra.listTopicPub) || []),
  device.topicpub,
  isDeviceLanChild(kind) ? device.topicPubGateway : undefined,
];

export function subscribeTopicDeviceLocal() {
  const devices = getAllDeviceByRoom(appStore.getState().room.room);
  const topics = devices.flatMap(topicsOf).filter((topic): topic is string => !!topic);
  subscribeTopics(topics);
  appStore.dispatch(addTopicSub([...new Set(topics)]));
}

/** After every connection, and when one is found to be there: listen, then ask every device. */
export function onFinishConnectMqtt(connection: MqttConnection, dispatch: Dispatch) {
  subscribeTopicDeviceLocal();
  getDeviceState(connection, dispatch, null, 'socket action');
}

export const connectionEffects: Record<string, Effect> = {
  CONNECT_COMPLETE: ({ socket }, dispatch) => onFinishConnectMqtt(socket, dispatch),
};
