import { giveSpins, turns } from '../../simulator/server/wallet';
import type { TextKey } from '../../src/app/texts/translate';
import { openStore, scrollUntil } from '../steps';
import type { Stories } from '../story';

/** ms; a turn takes 5 s on a phone that has nothing else to do */
const TURN = 20_000;

export const stories: Stories = {
  async 'The lucky wheel brings coins'(scene) {
    const { page, say, look } = scene;
    const counter = (text: TextKey, num: number) =>
      page.getByText(say(text).replace('%{num}', String(num)), { exact: true });
    await openStore(scene);
    await page.getByRole('button', { name: 'The lucky wheel' }).tap();
    await counter('wheel.spinsLeft', 2).waitFor();
    await look('lucky wheel');
    await page.getByRole('button', { name: say('wheel.spin'), exact: true }).tap();
    const won = page.getByRole('dialog', { name: say('wheel.congratulations') });
    await won.getByText(say('wheel.won').replace('%{num}', '80')).waitFor({ timeout: TURN });
    await look('coins won');
    await won.getByRole('button', { name: say('continue') }).tap();
    await counter('wheel.balance', 80).waitFor();
    await counter('wheel.spinsLeft', 1).waitFor();
  },

  async 'Whoever has spent his last spin is led to articles that bring more'(scene) {
    const { page, say, look, simulation } = scene;
    const { world } = simulation;
    giveSpins(world, String(world.accounts[0]?.id), -1);
    // Nothing is won there.
    turns(world).next = 1;
    await openStore(scene);
    await page.getByRole('button', { name: 'The lucky wheel' }).tap();
    await page.getByRole('button', { name: say('wheel.spin'), exact: true }).tap();
    await page
      .getByRole('dialog', { name: say('wheel.nextTime') })
      .getByRole('button', { name: say('continue') })
      .tap({ timeout: TURN });
    const out = page.getByRole('dialog', { name: say('wheel.noSpins') });
    await out.waitFor();
    await look('no spins left');
    await out.getByRole('button', { name: say('wheel.toPosts') }).tap();
    await page.getByRole('button', { name: /^Five lights/ }).waitFor();
  },

  async 'What was won with the wheel is asked for again when the internet is back'(scene) {
    const { page, say, look } = scene;
    await openStore(scene);
    const banner = page.getByRole('button', { name: 'The lucky wheel' });
    await banner.waitFor();
    await page.context().setOffline(true);
    await banner.tap();
    const again = page.getByRole('button', { name: say('retry') }).last();
    await again.waitFor();
    await look('lucky wheel without internet');
    await page.context().setOffline(false);
    await again.tap();
    await page.getByText(say('wheel.noWins')).waitFor();
    await page.getByText(say('wheel.spinsLeft').replace('%{num}', '2')).waitFor();
  },

  async 'Coins of the store are followed back to where they came from'(scene) {
    const { page, say, look } = scene;
    await openStore(scene);
    await page.getByRole('button', { name: say('store.coins').split('%')[0] }).tap();
    await page.getByText('Order 7000').waitFor();
    await look('coin history');
    const first = page.getByText('Order 6989');
    await scrollUntil(page, () => first.isVisible(), 400);
    await page
      .getByRole('button', { name: say('back') })
      .last()
      .tap();

    await page.getByRole('button', { name: say('store.notices') }).tap();
    await page.getByRole('button', { name: 'You have won 50 coins' }).tap();
    await page.getByText('Order 7000').last().waitFor();
  },
};
