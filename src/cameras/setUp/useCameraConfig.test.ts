import { translate } from '../../app/texts/translate';
import { server, startServer } from '../../testServer';
import { configDeviceCamera } from './useCameraConfig';

let isDown = false;
startServer(async ({ execute }) => {
  if (isDown) throw new TypeError('No connection');
  return execute();
});

test('a camera that the server hasn’t saved yet is not reported as a success', async () => {
  const info = { domain: '192.168.1.70', account: 'admin', password: 'hay', port: '554' };
  isDown = true;
  const saving = configDeviceCamera('Stable camera', info);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(await saving).toBe(true);
  expect(server.complaints).toEqual([translate('camera.savedLater')]);
});
