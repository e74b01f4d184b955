import { claims } from '../../simulator/server/rewardPosts';
import { customers } from '../../simulator/server/store';
import { findBanner, lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** The phone's list of apps, from which the person chooses one. What was shared is kept on the page. */
const withShareSheet = ({ page }: Scene) =>
  page.addInitScript(() => {
    const shared: object[] = [];
    Object.assign(window, { shared });
    Object.assign(navigator, {
      canShare: () => true,
      share: async ({ files = [], ...texts }: ShareData) =>
        void shared.push({ ...texts, files: files.length }),
    });
  });

export const stories: Stories = {
  async 'An article of the store is read, and shared for a reward'(scene) {
    const { page, simulation, say, look } = scene;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    await withShareSheet(scene);
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Store'), exact: true }).tap();
    await button('Five lights for the evening').tap();
    await page.getByRole('heading', { name: /^Five lights/ }).waitFor();
    await look('article');

    // One article leads to another, which lies above it.
    await button('Energy at a glance').tap();
    await page.getByRole('heading', { name: /^Energy at a glance/ }).waitFor();
    await button(say('Share on Facebook')).last().tap();
    await page.getByText(say('You have shared this article!')).waitFor();
    await look('shared article');
    const [user] = simulation.world.accounts;
    if (customers(simulation.world).coins.get(String(user?.id)) !== 50)
      throw new Error('The reward has not been paid');
    await button(say('Back')).last().tap();
    await button(say('Share on Facebook')).waitFor();
  },

  async 'A warranty that ends soon is extended for a shared post'(scene) {
    const { page, simulation, say, look } = scene;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    await withShareSheet(scene);
    await signIn(page, say);
    const notice = say('Extend the warranty of %{num} devices').replace('%{num}', '3');
    await (await findBanner(page, notice)).tap();
    await page.getByText('Desk lamp').last().waitFor();
    await look('devices with an ending warranty');
    await button(say('Extend')).first().tap();

    await page.getByText('Three evenings', { exact: false }).waitFor();
    await look('posts with gifts');
    await page.getByRole('button', { name: /^Three evenings/ }).tap();
    await button(say('Share')).tap();
    await page.getByText(say('Please choose a gift first.')).waitFor();
    await look('post with gifts');
    const gift = (english: string, num: number) =>
      page.getByRole('radio', { name: say(english).replace('%{num}', String(num)) });
    await gift('%{num} more shares of a roller door', 2).tap();
    await page.getByRole('radio', { name: 'Garage door' }).waitFor();
    await look('doors that get a gift');
    await page.getByRole('button', { name: /2/ }).last().tap();
    await gift('%{num} more months of warranty', 6).tap();
    await button(say('Share')).tap();

    await button(say('Waiting for approval')).waitFor();
    await look('warranty that waits for approval');
    const [claim] = claims(simulation.world);
    if (!claim?.data_extra.includes('device_warranty_extension'))
      throw new Error('No gift claimed');
  },
};
