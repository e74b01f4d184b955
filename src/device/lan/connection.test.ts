import { tcp } from '../../platform/tcp';
import { LanConnection } from './connection';

test('a check of the connection ends with the connection', async () => {
  jest.useFakeTimers();
  // The phone doesn't report that a lost connection was closed.
  jest.spyOn(tcp, 'connect').mockReturnValue({ write: jest.fn(), destroy: jest.fn() });
  const network = { netkey: '0123456789abcdef', appkey: 'fedcba9876543210' };
  const ignore = () => {};
  const events = { onOpen: ignore, onFrame: ignore, onFail: ignore, onEnd: ignore };
  const connection = new LanConnection('10.0.0.2', network, '{}', events);
  const isWorking = connection.check();
  connection.stop();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await isWorking).toBe(false);
  expect(await connection.check()).toBe(false);
});
