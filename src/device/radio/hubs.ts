import type { DeviceRecord } from '../../app/records';
import { askDevice } from '../ask';
import { MqttControlNew } from '../mqtt/send';
import type { RfHub } from './requests';

/** Speaks to a hub that the server has named; it may belong to somebody else. */
export function tellHub({ root_id, topicsub }: RfHub, command: string): boolean {
  MqttControlNew.sendCmdWithTopic(root_id, command, topicsub);
  return true;
}

/** The same, and waits for its answer. */
export const askHub = (hub: RfHub, command: string, timeout?: number) =>
  askDevice({
    ...{ device: hub as DeviceRecord, command, timeout },
    send: () => tellHub(hub, command),
  });
