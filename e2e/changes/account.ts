import type { Page } from 'playwright-core';
import { demoLogin } from '../../simulator/houses/demo';
import type { Change } from '../everyStep';
import { signIn, waitUntil } from '../steps';
import type { Scene } from '../story';

const userOf = ({ simulation }: Scene) =>
  simulation.world.accounts.find(({ phone }) => phone === demoLogin.phone);
const pushToken = (page: Page) => page.evaluate(() => localStorage.getItem('push.token'));

/** Whether the server sends notifications to this phone. */
const isRegistered = async (scene: Scene) => {
  const token = userOf(scene)?.pushToken;
  return !!token && token === (await pushToken(scene.page));
};

export const changes: Record<string, Change> = {
  registerPushToken: {
    steps: ['User/updateProfile'],
    act: ({ page, say }) => signIn(page, say),
    isComplete: isRegistered,
  },
  deletePushToken: {
    steps: ['User/updateProfile'],
    async prepare(scene) {
      await signIn(scene.page, scene.say);
      await waitUntil(() => isRegistered(scene));
    },
    async act({ page, say }) {
      await page.getByRole('tab', { name: say('menu') }).tap();
      await page.getByText(say('logout'), { exact: true }).tap();
      await page
        .getByRole('dialog')
        .getByRole('button', { name: say('logout') })
        .tap();
    },
    isComplete: (scene) => !userOf(scene)?.pushToken,
  },
};
