import { cameraAccounts } from '../../simulator/server/cameraCloud';
import type { Change } from '../everyStep';
import { minh, press, scan, seen } from '../sharing';
import { signIn, waitUntil } from '../steps';
import type { Scene } from '../story';

/** Whether the guest has a camera in their account in the camera cloud. */
const hasCamera = ({ simulation }: Scene) =>
  [...cameraAccounts(simulation.world)].some(
    ([name, { cameras }]) => name.startsWith('Sovelan54321') && cameras.size > 0,
  );

export const changes: Record<string, Change> = {
  releaseEndedShares: {
    steps: ['mdrm'],
    async prepare(scene) {
      const { page, say, simulation } = scene;
      scan(simulation, 'Hall camera');
      // A guest's account only gets a camera that the owner's account doesn't contain.
      for (const { cameras } of cameraAccounts(simulation.world).values()) cameras.clear();
      await signIn(page, say, minh);
      await page.getByRole('tab', { name: say('menu') }).tap();
      await press(page, say('shareDeviceManager'));
      await page.getByRole('checkbox', { name: 'Hall camera' }).tap();
      await press(page, say('selectText'));
      await press(page, say('receivedDevice'));
      await press(page, say('receivedDevice'));
      await seen(page, say('noDevicePending'));
      await waitUntil(() => hasCamera(scene));
    },
    async act({ page, say }) {
      await page.getByRole('tab', { name: say('devicesReceived') }).tap();
      await page.getByRole('checkbox', { name: 'Hall camera' }).tap();
      await press(page, say('selectText'));
      await press(page, say('share.giveBack'));
    },
    isComplete: (scene) => !hasCamera(scene),
  },
};
