import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

export const stories: Stories = {
  async 'A wall switch is found in the store, looked at, and put into the cart twice'(scene) {
    const { page, say, look } = scene;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Store'), exact: true }).tap();
    await page.getByRole('heading', { name: 'Wall switches' }).waitFor();
    await look('front page');

    await button(say('Search')).tap();
    const field = page.getByPlaceholder(say('Search'));
    await field.fill('zeppelin');
    await page
      .getByText(say('Nothing found for “%{text}”').replace('%{text}', 'zeppelin'))
      .waitFor();
    await look('nothing found');
    await field.fill('wall switch');
    const card = page.getByRole('button', { name: /Touch wall switch 590/ });
    await card.waitFor();
    await look('found');
    await card.tap();

    await page.getByRole('heading', { name: 'Touch wall switch' }).waitFor();
    await look('product');
    await button(say('Add to cart')).tap();
    await page.getByRole('radio', { name: '2 keys' }).tap();
    await button(say('One more')).tap();
    await look('variant');
    await button(say('Add to cart')).last().tap();
    await button(`${say('Cart')}, 1`)
      .last()
      .waitFor();
  },
};
