import type { Page } from 'playwright-core';
import { findTile, signIn } from '../steps';
import type { Stories } from '../story';

type Say = (english: string) => string;

/** Opens a breaker or meter of the garage by a tap on its tile. */
async function openTile(page: Page, say: Say, name: string) {
  await signIn(page, say);
  await (await findTile(page, name)).tap();
  await page.getByRole('heading', { name, exact: true }).last().waitFor();
}

export const stories: Stories = {
  async 'Somebody reads what his house uses, in a day, a month and a year'({ page, look, say }) {
    await openTile(page, say, 'Main breaker');
    await page.getByText(/^\d+(\.\d)? W$/).waitFor();
    await page.getByText(/kWh$/).first().waitFor();
    await look('breaker');
  },
};
