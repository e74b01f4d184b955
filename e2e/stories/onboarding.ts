import type { Locator } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** Signs in and opens the list of all that can be added. */
async function openList({ page, say }: Scene) {
  await signIn(page, say);
  await lamp(page, 'Ceiling lamp').waitFor();
  await page.getByRole('button', { name: say('Add a device') }).tap();
}

/** Scrolls the home screen until something is there. */
async function find({ page }: Scene, what: Locator) {
  while (!(await what.isVisible())) {
    await page.mouse.move(200, 400);
    await page.mouse.wheel(0, 400);
    await page.waitForTimeout(100);
  }
  return what;
}

/** Adds the gateway that waits in the network, up to the page where it gets its name. */
async function addGateway(scene: Scene) {
  const { page, say, look } = scene;
  const press = (name: string) => page.getByRole('button', { name: say(name), exact: true }).tap();
  await openList(scene);
  await look('list of new devices');
  await press('Gateway');
  await look('new gateway, first step');
  await press('Next');
  await page.getByText(say('A gateway was found')).waitFor();
  await look('new gateway found');
  await press('Add it');
  await page.getByText(say('The device is saved.')).waitFor();
  await look('new gateway saved');
  await press('Next');
}

/** The fields of the page on which a new device gets its names. */
const nameField = ({ page, say }: Scene, number: number) =>
  page.getByRole('textbox', {
    name: `${say('Device %{number}').replace('%{number}', String(number))}, ${say('Name')}`,
  });

export const stories: Stories = {
  'A new gateway is found in the network and gets its tile': async (scene) => {
    const { page, say, look } = scene;
    await addGateway(scene);
    await nameField(scene, 1).fill('Cellar gateway');
    await page.getByRole('button', { name: new RegExp(`${say('Room')}:`) }).tap();
    await page.getByRole('radio', { name: 'Garage' }).tap();
    await look('new gateway named');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await find(scene, page.getByRole('button', { name: 'Cellar gateway' }).first());
  },
};
