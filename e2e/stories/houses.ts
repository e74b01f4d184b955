import type { Page, Request } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

const tab = (page: Page, name: string) => page.getByRole('tab', { name }).tap();
const card = (page: Page, room: string) => page.getByRole('button', { name: `${room}, ` });

async function goTo(page: Page, house: string) {
  await page.getByRole('button', { name: 'Go to another house' }).tap();
  await page.getByRole('dialog').getByText(house, { exact: true }).tap();
}

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last().tap();

export const stories: Stories = {
  'Somebody without a house adds one, and a room in it': {
    scenario: 'empty',
    async run({ page }) {
      await signIn(page);
      await tab(page, 'Room');
      await press(page, 'Add a house');
      await page.getByLabel('Name of the house').fill('First house');
      await press(page, 'Save');
      await page.getByText('Please fill in this field.').first().waitFor();
      await page.getByLabel('Address').fill('Hill road 1');
      await press(page, 'Save');
      await card(page, 'Other devices').waitFor();
      await press(page, 'Add a room');
      await page.getByLabel('Name of the room').fill('Hall');
      await page.getByLabel('Name of the room').focus();
      // Again before the server has answered.
      await Promise.all([page.keyboard.press('Enter'), page.keyboard.press('Enter')]);
      await card(page, 'Hall').waitFor();
      if ((await card(page, 'Hall').count()) !== 1) throw new Error('The room was added twice');
    },
  },

  async 'A house is taken over, and those left behind are gone'({ page, simulation }) {
    const { world } = simulation;
    const [lan, minh] = world.accounts;
    if (!lan || !minh) throw new Error('Somebody is missing');
    world.addHouse(minh, { name: 'Old mill' }).offeredTo = lan;
    const house = (name: string, checked?: boolean) => page.getByRole('radio', { name, checked });
    await signIn(page);
    await tab(page, 'Room');
    await press(page, 'Go to another house');
    await press(page, 'Houses');
    await press(page, 'Take over the house');
    await page.getByRole('dialog').getByText('Change of owner').waitFor();
    await press(page, 'Take over the house');
    await press(page, 'Options of “Old mill”');

    await press(page, 'Make it the default house');
    await house('Old mill (default)').waitFor();
    // Who leaves the house he is in goes to the first of the others.
    await house('Lake house').tap();
    await press(page, 'Options of “Lake house”');
    await press(page, 'Leave the house');
    await page.getByRole('dialog').getByText('Leave “Lake house”?').waitFor();
    await press(page, 'Leave the house');
    await house('Old mill (default)', true).waitFor();
    await press(page, 'Options of “Old mill”');
    await press(page, 'Delete the house');
    await press(page, 'Delete');
    await house('Garden street 12 (default)', true).waitFor();
    await press(page, 'Back');
    await card(page, 'Kitchen').waitFor();
  },

  async 'A new room shows in the list, and a room needs a name'({ page, look }) {
    await signIn(page);
    await tab(page, 'Room');
    await card(page, 'Kitchen').waitFor();
    await look('rooms');
    await page.getByRole('button', { name: 'Add a room' }).tap();
    // The dialog has the focus: whoever has a keyboard types at once.
    const name = page.getByLabel('Name of the room').and(page.locator(':focus'));
    await name.waitFor();
    await page.getByRole('button', { name: 'Save' }).tap();
    await page.getByText('Please fill in this field.').waitFor();
    await page.getByLabel('Name of the room').fill('Sauna');
    await page.getByRole('radio', { name: 'Icon 6' }).tap();
    await look('new room');
    await page.getByRole('button', { name: 'Save' }).tap();
    await card(page, 'Sauna').waitFor();
  },

  async 'A house opens without a network as it was when it was last seen'({ page, look }) {
    await signIn(page);
    await tab(page, 'Room');
    await card(page, 'Kitchen').waitFor();
    await goTo(page, 'Lake house');
    await page.getByRole('button', { name: 'Terrace, Devices (2)' }).waitFor();
    await goTo(page, 'Garden street 12');
    await card(page, 'Kitchen').waitFor();

    await page.context().setOffline(true);
    await goTo(page, 'Lake house');
    await page.getByRole('button', { name: 'Terrace, Devices (2)' }).waitFor();
    await look('house without a network');
    await tab(page, 'Home');
    await lamp(page, 'Lanterns').first().waitFor();
  },

  async 'Of two houses chosen one after the other, the last one stands'({ page }) {
    await signIn(page);
    await tab(page, 'Room');
    await card(page, 'Kitchen').waitFor();
    // The answer for the first choice comes last.
    let slow: Request | undefined;
    await page.route('**/home/getListHome**', async (route) => {
      if (!slow) {
        slow = route.request();
        await new Promise((done) => setTimeout(done, 1500));
      }
      await route.continue();
    });
    const late = page.waitForEvent('requestfinished', (request) => request === slow);
    await goTo(page, 'Lake house');
    await goTo(page, 'Garden street 12');
    await late;
    await tab(page, 'Home');
    await tab(page, 'Room');
    await card(page, 'Kitchen').waitFor();
    if (await card(page, 'Terrace').count()) throw new Error('Rooms of the house before');
  },
};
