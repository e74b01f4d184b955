import type { Effect } from '../../app/store';
import { nextPiece } from '../../app/waiting';
import { getDeviceState } from '../stateRound';
import { subscribeTopicDeviceLocal } from '../subscriptions';

/** After every connection, and when one is found to be there: listen, then ask every device. */
export function onFinishConnectMqtt() {
  subscribeTopicDeviceLocal();
  nextPiece().then(getDeviceState);
}

export const connectionEffects: Record<string, Effect> = { CONNECT_COMPLETE: onFinishConnectMqtt };
