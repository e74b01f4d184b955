import type { Page, Route } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

const refuse = (route: Route) => route.fulfill({ status: 502, body: 'Bad Gateway' });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();

export const stories: Stories = {
  async 'A list that the server does not give is not called empty'(scene) {
    const { page, say, look } = scene;
    const all = /\/(main|backup)\//;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.route(all, refuse);
    await page.getByRole('tab', { name: say('menu') }).tap();
    await button(page, say('shareDeviceManager')).tap();
    await button(page, say('retry')).waitFor();
    const none = page.getByText(say('noDevicePending'));
    if (await none.isVisible()) throw new Error('It says that there is nothing');
    await look('shares are not known');
    await page.unroute(all);
    await button(page, say('retry')).tap();
    await none.waitFor();
  },

  async 'Favourite scenes that nobody has seen cannot be overwritten'(scene) {
    const { page, say, look } = scene;
    const ways = /initHome|getListGroupActionSuggest/;
    await page.route(ways, refuse);
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('button', { name: new RegExp(`^${say('equipmentUsed')}`) }).tap();
    await button(page, say('retry')).waitFor();
    if (await button(page, say('save')).isVisible()) throw new Error('They could be overwritten');
    await look('favourites are not known');
    await page.unroute(ways);
    await button(page, say('retry')).tap();
    await button(page, say('save')).waitFor();
  },
};
