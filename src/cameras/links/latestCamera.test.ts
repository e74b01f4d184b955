import { sleep } from '../../app/helpers/async';
import { linkCamera } from '../../device/changes/linkedCamera';
import { deviceOf, rowOf, startServer } from '../../testServer';

let isFirst = true;
startServer(async ({ url, execute }) => {
  if (isFirst && url.endsWith('Camera/addToDevice')) {
    isFirst = false;
    await sleep(2000);
  }
  return execute();
});

test('a door shows the camera chosen last, even if the request for the first one is slow', async () => {
  const door = deviceOf('Garage door');
  const cameras = ['Hall camera', 'Garden camera'].map(deviceOf);
  const linking = Promise.all(cameras.map((camera) => linkCamera(door, camera)));
  await jest.advanceTimersByTimeAsync(10_000);
  await linking;
  expect(rowOf('Garage door').more.camera_info).toMatchObject({ name: 'Garden camera' });
});
