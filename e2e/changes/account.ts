import type { Page } from '@playwright/test';
import type { Device } from '../../simulator/devices/device';
import { demoLogin } from '../../simulator/houses/demo';
import type { Change } from '../everyStep';
import { signIn, tapButton, tapSignOut, waitUntil } from '../steps';
import type { Scene } from '../story';

const userOf = ({ simulation }: Scene) =>
  simulation.world.accounts.find(({ phone }) => phone === demoLogin.phone);
const pushToken = (page: Page) => page.evaluate(() => localStorage.getItem('push.token'));

/** Whether the server sends notifications to this phone. */
const isRegistered = async (scene: Scene) => {
  const token = userOf(scene)?.pushToken;
  return !!token && token === (await pushToken(scene.page));
};

/** Whether the phone has subscribed to the push topics of the user's group and of all doors in the house. */
async function isSubscribed({ page, simulation: { world } }: Scene) {
  const topics = world.pushes.topicsOf((await pushToken(page)) ?? '');
  const devices = world.houses[0]?.rooms.flatMap(({ rows }) => rows.map(({ device }) => device));
  const doors = devices?.filter(({ model }) => /^sdoor/.test(model.kind)) ?? [];
  const topicOf = (device: Device) => `${device.topic}/ok`.replaceAll('/', '_');
  return (
    [...topics].some((topic) => topic.includes('_group_')) &&
    doors.length > 0 &&
    doors.every((door) => topics.has(topicOf(door)))
  );
}

export const changes: Record<string, Change> = {
  registerPushToken: {
    steps: ['User/updateProfile'],
    act: ({ page, say }) => signIn(page, say),
    isComplete: isRegistered,
  },
  updatePushTopics: {
    steps: ['push subscribe'],
    act: ({ page, say }) => signIn(page, say),
    isComplete: isSubscribed,
  },
  deletePushToken: {
    steps: ['push deleteToken', 'User/updateProfile'],
    async prepare(scene) {
      await signIn(scene.page, scene.say);
      await waitUntil(() => isRegistered(scene));
    },
    act: tapSignOut,
    isComplete: (scene) => !userOf(scene)?.pushToken,
  },
  saveLanguage: {
    steps: ['User/updateProfile'],
    async prepare(scene) {
      await signIn(scene.page, scene.say);
      await waitUntil(() => isRegistered(scene));
    },
    async act({ page, say }) {
      await page.getByRole('tab', { name: say('menu') }).tap();
      await tapButton(page, new RegExp(`^${say('language')}`));
      await page.getByRole('dialog').getByText('日本語').tap();
    },
    isComplete: (scene) => userOf(scene)?.lang === 'ja',
  },
};
