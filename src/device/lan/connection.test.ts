import { tcp } from '../../platform/tcp';
import { LanConnection } from './connection';

const connect = jest
  .spyOn(tcp, 'connect')
  .mockImplementation((_, on) => ({ write: () => {}, destroy: () => queueMicrotask(on.close) }));
const network = { netkey: '0123456789abcdef', appkey: 'fedcba9876543210' };
const ignore = () => {};
const open = (onEnd = ignore) =>
  new LanConnection('10.0.0.2', network, '{}', {
    onOpen: ignore,
    onFrame: ignore,
    onFail: ignore,
    onEnd,
  });

beforeAll(() => void jest.useFakeTimers());

test('a check of the connection ends with the connection', async () => {
  const connection = open();
  const isWorking = connection.check();
  connection.stop();
  await jest.advanceTimersByTimeAsync(10_000);
  expect([await isWorking, await connection.check()]).toEqual([false, false]);
});

// Otherwise, they would send to the same connection again and again.
test('the app leaves LAN mode before those who wait for a ping go on', async () => {
  const order: string[] = [];
  const connection = open(() => void order.push('end'));
  connect.mock.lastCall?.[1].open();
  void connection.check().then(() => order.push('checked'));
  await jest.advanceTimersByTimeAsync(3000);
  expect(order).toEqual(['end', 'checked']);
});
