import type { Effect } from '../../app/store';
import { getDeviceState } from '../stateRound';
import { subscribeTopicDeviceLocal } from '../subscriptions';

/** After every connection, and when one is found to be there: listen, then ask every device. */
export function onFinishConnectMqtt() {
  subscribeTopicDeviceLocal();
  getDeviceState();
}

export const connectionEffects: Record<string, Effect> = { CONNECT_COMPLETE: onFinishConnectMqtt };
