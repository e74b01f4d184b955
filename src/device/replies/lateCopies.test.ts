import type { DeviceRecord } from '../../app/records';
import type { DeviceReply } from '../family/messages';
import { isLateCopy } from './lateCopies';

const device = { root_id: 'dled-1' } as DeviceRecord;
const receive = (transport: DeviceReply['transport'], action: number) =>
  isLateCopy({ device, devices: [device], frame: { dled: 0, action }, transport, topic: '' });

test('a slow network doesn’t bring back what has changed over Bluetooth since', () => {
  expect([receive('ble', 1), receive('ble', 2)]).toEqual([false, false]);
  expect(receive('mqtt', 1)).toBe(true);
  // This one is the latest, and the next ones are new.
  expect([receive('mqtt', 2), receive('mqtt', 1), receive('mqtt', 2)]).toEqual([
    false,
    false,
    false,
  ]);
});
