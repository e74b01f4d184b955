import type { Page, Request } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

const tab = (page: Page, name: string) => page.getByRole('tab', { name }).tap();
const card = (page: Page, room: string) => page.getByRole('button', { name: `${room}, ` });

async function goTo(page: Page, house: string) {
  await page.getByRole('button', { name: 'Go to another house' }).tap();
  await page.getByRole('dialog').getByText(house, { exact: true }).tap();
}

export const stories: Stories = {
  async 'A new room shows in the list, and a room needs a name'({ page, look }) {
    await signIn(page);
    await tab(page, 'Room');
    await card(page, 'Kitchen').waitFor();
    await look('rooms');
    await page.getByRole('button', { name: 'Add a room' }).tap();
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
