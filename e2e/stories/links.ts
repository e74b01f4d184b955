import type { Page } from 'playwright-core';
import type { Device } from '../../simulator/devices/device';
import type { LinkedState } from '../../simulator/devices/switches';
import { lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

const back = ({ page, say }: Scene) =>
  page
    .getByRole('button', { name: say('Back'), exact: true })
    .last()
    .tap();

/** Opens a room, and in it the page of a device. */
async function openPage({ page, say }: Scene, room: string, name: string, isSwitch = false) {
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  const tile = isSwitch
    ? lamp(page, name)
    : page.getByRole('button', { name: new RegExp(`^${name}`) });
  await tile.last().click({ delay: 900 });
  await page.getByRole('heading', { name: say('Device information') }).waitFor();
}

const named = ({ simulation }: Scene, name: string) =>
  simulation.world.houses
    .flatMap(({ rooms }) => rooms.flatMap(({ rows }) => rows))
    .find((placed) => placed.name === name)?.device as Device;
const landing = (scene: Scene) => named(scene, 'Step lights') as Device<LinkedState>;

const row = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}`) }).last();

/** Something happens at a device, as `simulator/houses/links.ts` lets it. */
const happens = (scene: Scene, name: string, event: string, value: unknown) => {
  const device = named(scene, name);
  device.model.events?.[event]?.(device, value);
};
const MOON_TWICE = 8;

export const stories: Stories = {
  async 'A key of a scene button switches a lamp, until its link is deleted'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openPage(scene, 'Stairs', 'Landing button');
    await look('scene button');
    await row(page, say('Moon')).tap();
    await page.getByRole('tab', { name: say('Pressed twice') }).tap();
    await page.getByRole('button', { name: say('Add a device') }).tap();
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('button', { name: /^Step lights/ }).tap();
    await page.getByRole('button', { name: say('Switch over') }).tap();
    await page.getByRole('button', { name: say('Add a scene') }).tap();
    await dialog.getByRole('button', { name: 'Film evening' }).tap();
    await dialog.waitFor({ state: 'hidden' });
    await look('scene button key');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await row(page, `${say('Moon')} ${say('Pressed twice')}`).waitFor();
    await look('scene button linked');

    await back(scene);
    happens(scene, 'Landing button', 'press', MOON_TWICE);
    await lamp(page, 'Step lights', true).last().waitFor();

    await lamp(page, 'Step lights').last().click({ delay: 900 });
    await row(page, `${say('Scene buttons')} Landing button`).tap();
    await page.getByRole('button', { name: `${say('Delete')} “Landing button”` }).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Delete'), exact: true })
      .tap();
    await page.getByText(say('No scene button drives this channel.')).waitFor();
    happens(scene, 'Landing button', 'press', MOON_TWICE);
    if (!landing(scene).state.channels[1]?.isOn || landing(scene).state.links.buttons.length)
      throw new Error('The switch still obeys the button');
  },

  async 'A motion sensor lights the stairs, as long and at the hours that are wanted'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openPage(scene, 'Stairs', 'Landing sensor');
    await row(page, say('Linked switches')).tap();
    await page.getByRole('button', { name: say('Add a switch') }).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /^Step lights/ })
      .tap();
    await page.getByRole('button', { name: `${say('Delete')} “Step lights”` }).waitFor();
    await look('stair sensor');

    happens(scene, 'Landing sensor', 'walk', 1);
    await back(scene);
    await back(scene);
    await lamp(page, 'Step lights', true).last().waitFor();
    await lamp(page, 'Step lights').last().click({ delay: 900 });
    await row(page, `${say('Stair sensors')} `).tap();

    await row(page, say('Stays on after a motion')).tap();
    await page.getByRole('button', { name: `${say('Choose a time')}: ${say('more')}` }).tap();
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await row(page, `${say('Stays on after a motion')} 35`).waitFor();

    await page.getByRole('switch', { name: say('Only at certain hours') }).tap();
    await page
      .getByRole('slider', { name: say('Hour') })
      .first()
      .press('ArrowUp');
    await look('hours of a channel');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await page.getByRole('switch', { name: say('Only at certain hours'), checked: true }).waitFor();
    await look('sensors of a channel');

    const [, steps] = landing(scene).state.channels;
    if (!steps) throw new Error('There are no step lights');
    steps.isOn = false;
    happens(scene, 'Landing sensor', 'walk', 1);
    if (steps.isOn) throw new Error('The stairs are lit at the wrong hour');
  },
};
