import { conversations } from '../../simulator/server/botChat';
import { shopRoomOf } from '../../simulator/server/shopChat';
import type { Change } from '../everyStep';
import { lamp, openStore, signIn } from '../steps';
import { buttonIn } from '../stories/checkout';
import type { Scene } from '../story';

const question = 'Do you sell lamps?';

async function ask(scene: Scene) {
  const { page, say } = scene;
  await page.getByPlaceholder(say('chat.write')).fill(question);
  await buttonIn(scene)('send').tap();
}

export const changes: Record<string, Change> = {
  sendMessage: {
    steps: ['message/add'],
    async prepare({ page, say }) {
      await signIn(page, say);
      await lamp(page, 'Ceiling lamp').waitFor();
      await page.getByRole('button', { name: say('support'), exact: true }).tap();
      await page.getByText(say('chat.shop')).tap();
      await page.getByText('Hello! How can we help you?').waitFor();
    },
    act: ask,
    isComplete({ simulation: { world } }) {
      const [user] = world.accounts;
      const { messages = [] } = (user && shopRoomOf(world, user)) ?? {};
      return messages.filter(({ content }) => content === question).length === 1;
    },
  },
  'sendMessage to the assistant': {
    steps: ['bot/send_message'],
    async prepare(scene) {
      await openStore(scene);
      await scene.page
        .getByRole('button', { name: /Touch wall switch 590/ })
        .first()
        .tap();
      await buttonIn(scene)('store.chat').tap();
    },
    act: ask,
    isComplete: ({ simulation: { world } }) =>
      [...conversations(world).values()]
        .flatMap(({ messages }) => messages)
        .filter(({ content }) => content.includes(question)).length === 1,
  },
};
