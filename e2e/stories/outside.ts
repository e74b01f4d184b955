import { offer } from '../../simulator/server/houses';
import { publish, pushTo } from '../../simulator/server/notices';
import { lamp, signIn, tapBanner, tapNotice, until } from '../steps';
import type { Scene, Stories } from '../story';

/** Signs in and waits until the house answers and the server knows where notices reach the phone. */
async function enter({ page, simulation, say }: Scene) {
  await signIn(page, say);
  await lamp(page, 'Ceiling lamp', false).waitFor();
  await until(() => simulation.world.accounts[0]?.pushToken);
}

const channel = ({ simulation }: Scene, name: string) =>
  simulation.world.houses
    .flatMap(({ rooms }) => rooms.flatMap(({ rows }) => rows))
    .find((row) => row.name === name);

export const stories: Stories = {
  async 'A tapped notice opens its screen'(scene) {
    const { page, simulation, say, look } = scene;
    await enter(scene);
    const { world } = simulation;
    const [lake] = world.houses.filter(({ name }) => name === 'Lake house');
    const [user] = world.accounts;
    if (!lake || !user) throw new Error('Nobody to offer a house to');
    await tapNotice(page, 'A house for you', () => offer(world, lake, user));
    await page.getByRole('button', { name: say('acceptOwnership') }).waitFor();
    await look('house that is offered');
  },

  async 'News of the maker open by themselves, are counted, and read in the notice centre'(scene) {
    const { page, simulation, say, look } = scene;
    await enter(scene);
    publish(simulation.world, 'Free lamps today', 'Come to our shop and take one.', true);
    const popup = page.getByRole('dialog', { name: 'Free lamps today' });
    await popup.waitFor();
    await look('news over the app');
    await popup.getByRole('button', { name: say('skip').toUpperCase() }).tap();
    await popup.waitFor({ state: 'detached' });

    await page.getByRole('tab', { name: say('menu') }).tap();
    await page
      .getByRole('button', { name: say('notificationText') })
      .first()
      .tap();
    const unread = page.getByRole('button', { name: `Free lamps today, ${say('notice.unread')}` });
    await unread.waitFor();
    await look('notice centre');
    await unread.tap();
    await page.getByRole('heading', { name: 'Free lamps today' }).waitFor();
    await page
      .getByRole('button', { name: say('back') })
      .last()
      .tap();
    await page.getByRole('button', { name: 'Free lamps today', exact: true }).waitFor();

    await tapBanner(page, 'Your switches learn to tell the time');
    const inWords = say('viewer.picture').replace('%{num}', '2').replace('%{count}', '3');
    const second = page.getByRole('button', { name: inWords });
    await second.waitFor();
    await look('notice');
    await second.tap();
    await page.getByText('2 / 3').waitFor();
    await look('pictures of a notice');
    await page
      .getByRole('button', { name: say('close') })
      .last()
      .tap();
    await page
      .getByRole('button', { name: say('back') })
      .last()
      .tap();

    await page.getByRole('tab', { name: say('fromDevice') }).tap();
    await page.getByText('Minh Pham shares').waitFor();
    await look('activity');
    await page.getByRole('button', { name: say('filter') }).tap();
    await look('filter of the activity');
    await page.getByText(say('notifyDelete'), { exact: true }).tap();
    await page.getByText('Minh Pham shares').waitFor({ state: 'detached' });
    await page.getByText('Old heater').waitFor();
  },

  async 'A link to a device asks before it switches'(scene) {
    const { page, say, look } = scene;
    await enter(scene);
    await page.goto(`/infoDevice/${channel(scene, 'Ceiling lamp')?.id}`);
    const question = page.getByRole('dialog');
    await question.getByText('Ceiling lamp').waitFor();
    await look('link to a lamp');
    await lamp(page, 'Ceiling lamp', false).waitFor();
    await question.getByRole('button', { name: say('ask.allow'), exact: true }).tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();
  },

  async 'Links and notices that make no sense do nothing'(scene) {
    const { page, simulation } = scene;
    await enter(scene);
    const [user] = simulation.world.accounts;
    if (user) pushTo(simulation.world, user, { data: { notifyType: 'constructor', id: '<b>' } });
    await page.goto('/infoDevice/99999999?id=<script>/detail/x&&affid=%%');
    await lamp(page, 'Ceiling lamp', false).tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();
    if (await page.getByRole('dialog').count()) throw new Error('Something has opened');
  },
};
