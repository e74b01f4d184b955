import type { Page } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** Opens the page of a switch in a room. */
async function openSettings({ page, say }: Scene, room: string, name: string) {
  await signIn(page, say);
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  await lamp(page, name).last().click({ delay: 900 });
  await page.getByRole('heading', { name: say('Device information') }).waitFor();
}

const row = (page: Page, title: string, value: string) =>
  page.getByRole('button', { name: `${title} ${value}`, exact: true });

/** Sets what a channel does on power, locks its buttons and lets it go off by itself. */
async function setUp(scene: Scene) {
  const { page, say, look } = scene;
  await look('switch settings');
  await row(page, say('When the power returns'), say('As before')).tap();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: say('On'), exact: true })
    .tap();
  await row(page, say('When the power returns'), say('On')).waitFor();

  await page.getByRole('button', { name: say('Protection against mistakes') }).tap();
  await page.getByRole('button', { name: say('Lock the buttons at the wall') }).tap();
  await row(
    page,
    say('Protection against mistakes'),
    say('Lock the buttons at the wall'),
  ).waitFor();

  await row(page, say('Goes back by itself'), say('Off')).tap();
  await page.getByRole('button', { name: `${say('Choose the minute')}: ${say('more')}` }).tap();
  await look('press mode');
  await page.getByRole('button', { name: say('Save'), exact: true }).tap();
  await page.getByRole('dialog').waitFor({ state: 'hidden' });
}

export const stories: Stories = {
  async 'A switch keeps what its owner sets on its page'(scene) {
    await openSettings(scene, 'Study', 'Desk lamp');
    await setUp(scene);
    const { devices } = scene.simulation.world;
    const channel = [...devices.values()].find(({ model }) => model.kind === 'swmini')?.state
      .channels[0];
    if (channel?.powerOn !== 1 || channel.lock !== 1 || channel.pulse !== 60)
      throw new Error('The switch does not know it');
  },

  async 'So does a switch behind a gateway'(scene) {
    await openSettings(scene, 'Attic', 'Beam lights');
    await setUp(scene);
  },

  async 'The light behind the buttons is set for day and night, and coloured'(scene) {
    const { page, say, look } = scene;
    await openSettings(scene, 'Bathroom', 'Mirror light');
    await page.getByRole('button', { name: say('Brightness of the buttons') }).tap();
    const hour = `${say('Choose the hour')}: ${say('more')}`;
    await page.getByRole('button', { name: hour }).first().tap();
    const all = say('For all switches like this');
    await page.getByRole('switch', { name: all }).tap();
    await page.getByRole('switch', { name: all, checked: true }).waitFor();
    await look('button brightness');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await page.getByText(say('Your settings are saved.')).waitFor();
    await page
      .getByRole('button', { name: say('Back'), exact: true })
      .last()
      .tap();

    await page.getByRole('button', { name: say('Colours of the buttons') }).tap();
    await page.getByRole('button', { name: say('While it is on') }).tap();
    await look('button colour');
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Choose'), exact: true })
      .tap();
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await page.getByText(say('Your settings are saved.')).waitFor();
    await look('button colours');
  },

  async 'The protection against electric shock is tested'(scene) {
    const { page, say, look } = scene;
    await openSettings(scene, 'Bathroom', 'Boiler');
    await page.getByRole('button', { name: say('Test the protection') }).tap();
    await page.getByText(say('Please switch the device on first.')).waitFor();
    await page
      .getByRole('button', { name: say('Back'), exact: true })
      .last()
      .tap();
    await lamp(page, 'Boiler').last().tap();
    await lamp(page, 'Boiler', true).last().click({ delay: 900 });
    await look('shock protection');
    await page.getByRole('button', { name: say('Test the protection') }).tap();
    await page.getByText(say('The test runs.')).waitFor();
  },
};
