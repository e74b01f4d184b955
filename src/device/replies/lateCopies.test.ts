import type { DeviceRecord } from '../../app/records';
import { slice } from '../../app/slice';
import { appStore } from '../../app/store';
import { install } from '../../install';
import { mqtt } from '../../platform/mqtt';
import type { DeviceReply } from '../family/messages';
import { initSocket, socketReducer } from '../mqtt/slices';
import { rememberStart } from '../reach/messageTimes';
import { isLateCopy } from './lateCopies';

const device = { root_id: 'dled-1' } as DeviceRecord;
const receive = (transport: DeviceReply['transport'], action: number) =>
  isLateCopy({ device, devices: [device], frame: { dled: 0, action }, transport, topic: '' });
const connect = async () =>
  appStore.dispatch(
    initSocket(await mqtt.connect({ onMessage: () => {}, onClose: () => {} } as never)),
  );

beforeAll(() => install([{ slices: { socket: socketReducer, tcp: slice({ socket: null }, {}) } }]));
beforeEach(connect);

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

test('what the device has sent before it was connected over Bluetooth is corrected by the copies', () => {
  receive('ble', 1);
  receive('ble', 2);
  expect([receive('mqtt', 3), receive('mqtt', 1), receive('mqtt', 2)]).toEqual([
    false,
    false,
    false,
  ]);
});

test.each([
  ['the phone has connected again', connect],
  ['the device has started again', () => rememberStart(device.root_id)],
])('what the device sends is new once %s', async (_, interrupt) => {
  receive('ble', 1);
  receive('ble', 2);
  await interrupt();
  expect(receive('mqtt', 1)).toBe(false);
});
