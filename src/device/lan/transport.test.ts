import { tcp } from '../../platform/tcp';
import { TcpConfig } from './transport';

test('a check of the connection ends with the connection, whose keys are then gone', async () => {
  jest.useFakeTimers();
  // The phone doesn't report that a lost connection was closed.
  const connection = { write: jest.fn(), destroy: jest.fn() };
  jest.spyOn(tcp, 'connect').mockReturnValue(connection);
  const client = new TcpConfig();
  client.setNetwork('0123456789abcdef', 'fedcba9876543210');
  client.start();
  const isWorking = client.check();
  client.stop();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await isWorking).toBe(false);
});
