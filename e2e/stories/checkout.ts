import { addresses, closedShops } from '../../simulator/server/checkout';
import { customers } from '../../simulator/server/store';
import { lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

const home = {
  ...{ name: 'Minh Anh', phone: '0912345678', address: '12 Hàng Bài' },
  ...{ province_id: '1', province_name: 'Hà Nội' },
  ...{ district_id: '102', district_name: 'Quận Hoàn Kiếm' },
  ...{ ward_id: '1022', ward_name: 'Phường Hàng Bài' },
};

const buttonIn =
  ({ page, say }: Scene) =>
  (name: string) =>
    page.getByRole('button', { name: say(name), exact: true }).last();

/** Opens the product of a link and puts it into the cart, which opens. */
async function buy(scene: Scene, product: number, variant: string) {
  const { page } = scene;
  const button = buttonIn(scene);
  await page.goto(`/detail/${product}`);
  await button('Buy now').tap();
  await page.getByRole('radio', { name: variant, exact: true }).tap();
  const isKept = page.waitForResponse(/cart\/add/);
  await button('Buy now').tap();
  // A page that is left while it listens would send it once more.
  await (await isKept).finished();
}

/** Fills in the form of the address, up to the street. */
async function enterAddress(scene: Scene, ...places: string[]) {
  const { page, say } = scene;
  await page.getByRole('textbox', { name: say('Name of the receiver') }).fill('Minh Anh');
  for (const [at, place] of places.entries()) {
    const hint = ['Choose the province', 'Choose the district', 'Choose the ward'][at] ?? '';
    await page.getByText(say(hint), { exact: true }).tap();
    await page.getByRole('button', { name: place, exact: true }).tap();
    await page.getByText(place, { exact: true }).first().waitFor();
  }
  await page.getByRole('textbox', { name: say('Street and number') }).fill('12 Hàng Bài');
}

export const stories: Stories = {
  async 'A product is found, paid with a voucher and coins, and stands among the orders'(scene) {
    const { page, simulation, say, look } = scene;
    const { world } = simulation;
    const button = buttonIn(scene);
    customers(world).coins.set(String(world.accounts[0]?.id), 30_000);
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Store'), exact: true }).tap();
    await button('Search').tap();
    await page.getByPlaceholder(say('Search')).fill('desk lamp');
    await page.getByRole('button', { name: /^Desk lamp/ }).tap();
    await button('Buy now').tap();
    await button('Buy now').tap();
    // The coins are taken off.
    await page.getByText('460.000đ', { exact: true }).waitFor();
    await page.getByRole('button', { name: say('Order (%{num})').replace('%{num}', '1') }).tap();

    await button('Place the order').tap();
    await page.getByText(say('Please enter your delivery address first.')).waitFor();
    await look('checkout without an address');
    await page.getByText(say('Enter your delivery address'), { exact: true }).tap();
    await look('address, empty');
    await enterAddress(scene, 'Hà Nội', 'Quận Hoàn Kiếm', 'Phường Hàng Bài');
    await look('address');
    await button('Save').tap();
    await page.getByText(/Minh Anh - .* - 12 Hàng Bài - Phường Hàng Bài/).waitFor();

    await page.getByText(say('Choose vouchers')).tap();
    await page.getByRole('checkbox', { name: /Ten percent off/ }).tap();
    await button('Done').tap();
    await page.getByText('411.000đ', { exact: true }).waitFor();
    await look('checkout');
    await button('Place the order').tap();

    const order = page.getByRole('button', { name: /Desk lamp/ }).last();
    await order.waitFor();
    await look('order that was just placed');
    await order.tap();
    await page.getByText(/30\.000 .*, CAMERA10/).waitFor();
    await page
      .getByText(/12 Hàng Bài - Phường Hàng Bài - Quận Hoàn Kiếm - Hà Nội/)
      .last()
      .waitFor();
    await look('order in full');
    await button('Back').tap();
    // Behind the orders lies what was there before the purchase.
    await button('Back').tap();
    await page.getByPlaceholder(say('Search')).waitFor();
    await page
      .getByRole('button', { name: `${say('Cart')}, 0` })
      .first()
      .waitFor();
  },

  async 'Of two shops one takes no orders: its goods stay in the cart, with what it shall know'(
    scene,
  ) {
    const { page, simulation, say, look } = scene;
    const { world } = simulation;
    const button = buttonIn(scene);
    const closed = closedShops(world).set('12', { en: 'On holiday.', vi: 'Shop đang nghỉ.' });
    addresses(world).set(String(world.accounts[0]?.id), home);
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await buy(scene, 14, 'Gold');
    await buy(scene, 1, '2 keys');
    await page.getByRole('heading', { name: 'Light house' }).waitFor();
    await page
      .getByRole('button', { name: say('Message to the shop') })
      .last()
      .tap();
    await page.getByPlaceholder(say('Type a message...')).fill('Please ring twice');
    await look('message to a shop');
    await button('Confirm').tap();
    await page.getByRole('button', { name: /Please ring twice/ }).waitFor();
    await look('cart with two shops');

    await page.getByRole('button', { name: say('Order (%{num})').replace('%{num}', '2') }).tap();
    await button('Place the order').tap();
    await page.getByText(/^(On holiday|Shop đang nghỉ)\.$/).waitFor();
    await page.getByText('Touch wall switch').last().waitFor({ state: 'hidden' });
    await look('order that one shop has refused');
    closed.clear();
    await button('Place the order').tap();
    await page
      .getByRole('button', { name: /Pendant lamp/ })
      .last()
      .tap();
    await page.getByText('Please ring twice').last().waitFor();
    await look('order with a message');
  },

  async 'Whoever installs the devices serves the order, or another agency by its code'(scene) {
    const { page, say, look } = scene;
    const button = buttonIn(scene);
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await buy(scene, 1, '2 keys');
    const installation = page.getByRole('checkbox', { name: say('Installation at home') });
    await installation.tap();
    await page.getByText(say('Please enter your delivery address first.')).waitFor();
    await page.getByRole('button', { name: say('Order (%{num})').replace('%{num}', '1') }).tap();
    await page.getByText(say('Enter your delivery address'), { exact: true }).tap();
    await enterAddress(scene, 'Hà Nội', 'Quận Ba Đình', 'Phường Kim Mã');
    await button('Save').tap();
    await page
      .getByText(/Phường Kim Mã/)
      .last()
      .waitFor();
    await button('Back').tap();

    await installation.tap();
    await page.getByText(/80\.000đ - 150\.000đ/).waitFor();
    await page.getByRole('button', { name: /West Lake Electric/ }).tap();
    await look('agencies to choose from');
    await page.getByRole('tab', { name: say('By code') }).tap();
    const field = page.getByPlaceholder(say('Code, such as SVX_12_DL'));
    await field.fill('34');
    await field.press('Enter');
    await page.getByText(say('This is not the code of an agency.')).waitFor();
    await field.fill('SVX_34_DL');
    await page.getByText('Dragon Bridge Homes').waitFor();
    await look('agency by its code');
    await button('Done').tap();
    await page.getByRole('button', { name: /Dragon Bridge Homes/ }).waitFor();
    await look('cart with an installation');

    // Nobody installs anything on the island.
    await page.getByRole('button', { name: say('Order (%{num})').replace('%{num}', '1') }).tap();
    await look('checkout with an installation');
    await page
      .getByText(/Phường Kim Mã/)
      .last()
      .tap();
    await page.getByText('Hà Nội', { exact: true }).last().tap();
    await page.getByRole('button', { name: 'Hải Phòng', exact: true }).tap();
    await page.getByText(say('Choose the district'), { exact: true }).tap();
    await page.getByRole('button', { name: 'Huyện Bạch Long Vĩ' }).tap();
    await page.getByText('Huyện Bạch Long Vĩ', { exact: true }).last().waitFor();
    await button('Save').tap();
    await page.getByText(say('Sorry, no agency installs devices in your area yet.')).waitFor();
    await look('nobody installs');
  },
};
