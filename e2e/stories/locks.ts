import type { Lock } from '../../simulator/devices/locks';
import type { World } from '../../simulator/world';
import { findTile, signIn } from '../steps';
import type { Scene, Stories, Story } from '../story';

const phone: Story['phone'] = {
  geolocation: { latitude: 21.03, longitude: 105.85 },
  permissions: ['geolocation', 'notifications'],
};

function lockCalled({ houses }: World, name: string): Lock {
  const rows = houses.flatMap(({ rooms }) => rooms.flatMap((room) => room.rows));
  const row = rows.find((known) => known.name === name);
  if (!row) throw new Error(`There is no ${name}`);
  return row.device;
}

/** Opens the screen of a lock. */
async function openLock({ page, say }: Scene, name: string) {
  await signIn(page, say);
  await (await findTile(page, name)).tap();
}

/** The button that a sentence of the app names, with a name filled in. */
const buttonOf = ({ page, say }: Scene, text: string, name = '') =>
  page.getByRole('button', { name: say(text).replace('%{name}', name), exact: true });

export const stories: Stories = {
  'A lock is unlocked over Bluetooth without any network': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const lock = lockCalled(simulation.world, 'Side entrance');
      await openLock(scene, 'Side entrance');
      simulation.broker.close('main', 'second');
      await page.getByText(say('Connected over Bluetooth')).waitFor();
      await page.getByText(say('Locked'), { exact: true }).filter({ visible: true }).waitFor();
      await look('lock');
      await buttonOf(scene, 'Unlock “%{name}”', 'Side entrance').tap();
      await page.getByText(say('Unlocked'), { exact: true }).filter({ visible: true }).waitFor();
      await look('lock unlocked');
      if (!lock.state.isOpen) throw new Error('The lock itself is locked');
    },
  },

  'Somebody gets a password for a lock, until it is taken back': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const { state } = lockCalled(simulation.world, 'Side entrance');
      const passwords = () => state.entries.filter(({ method }) => method === 3);
      await openLock(scene, 'Side entrance');
      await page.getByText(say('Connected over Bluetooth')).waitFor();
      await buttonOf(scene, 'Settings').tap();
      const row = page.getByText(say('Passwords'), { exact: true });
      await row.scrollIntoViewIfNeeded();
      await look('lock settings');
      await row.tap();
      await look('lock passwords, none');
      await buttonOf(scene, 'Add').tap();
      await page.getByText(say('On certain days')).tap();
      await page.getByLabel(say('Whom is it for?')).fill('Grandma');
      await page.getByLabel(say('Password of 6 digits')).fill('482915');
      await look('lock password');
      await buttonOf(scene, 'Add').tap();
      await page.getByText('Grandma', { exact: true }).waitFor();
      await look('lock passwords');
      if (passwords()[0]?.pass !== '482915') throw new Error('The lock does not know it');
      await buttonOf(scene, 'Delete “%{name}”', 'Grandma').tap();
      await buttonOf(scene, 'Delete').tap();
      await page.getByText('Grandma', { exact: true }).waitFor({ state: 'detached' });
      if (passwords().length > 0) throw new Error('The lock still knows it');
    },
  },

  'Who may only see the history of a lock neither opens it nor sees its passwords': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const lock = lockCalled(simulation.world, 'Neighbours’ shed');
      const refused = page.getByText(say('You do not have permission to do this.'));
      await openLock(scene, 'Neighbours’ shed');
      await page.getByText(say('Locked'), { exact: true }).filter({ visible: true }).waitFor();
      await buttonOf(scene, 'Unlock “%{name}”', 'Neighbours’ shed').tap();
      await refused.waitFor();
      await look('lock of others');
      await refused.waitFor({ state: 'detached' });
      await buttonOf(scene, 'Settings').tap();
      await page.getByText(say('Passwords'), { exact: true }).tap();
      await refused.waitFor();
      await page.getByText(say('Device information')).filter({ visible: true }).waitFor();
      if (lock.received.some(({ smartlook }) => smartlook === 1)) throw new Error('It was told');
    },
  },

  async 'A lock is unlocked from afar through its hub, and shows as open while its bolt jams'(
    scene,
  ) {
    const { page, say, look, simulation } = scene;
    const lock = lockCalled(simulation.world, 'Front door');
    const isShown = (state: string) =>
      page.getByText(say(state), { exact: true }).filter({ visible: true }).first().waitFor();
    await openLock(scene, 'Front door');
    await isShown('Locked');
    await look('lock with hub');
    await buttonOf(scene, 'Unlock').tap();
    await buttonOf(scene, 'Confirm').tap();
    await isShown('Unlocked');
    if (!lock.state.isOpen) throw new Error('The lock itself is locked');

    lock.model.events?.jam?.(lock);
    await page.getByRole('button', { name: /^(Lock|Khoá lại)$/ }).tap();
    await buttonOf(scene, 'Confirm').tap();
    await page
      .getByText(say('The lock could not do this. Please check the door and try again.'))
      .waitFor();
    await look('lock with hub, jammed');
    await isShown('Unlocked');
  },
};
