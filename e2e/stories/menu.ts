import type { Page } from 'playwright-core';
import { demoLogin } from '../../simulator/houses/demo';
import { signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** A button by its whole name, or by the beginning of it. */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).tap();

async function openMenu({ page, say }: Scene) {
  await signIn(page, say);
  await page.getByRole('tab', { name: say('Menu') }).tap();
}

/** A drawing, as the phone's gallery would give it. */
const picture = {
  name: 'garden.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" width="900" height="600"><rect width="900" height="600" fill="#7a4"/><circle cx="450" cy="300" r="200" fill="#fc3"/></svg>',
  ),
};

export const stories: Stories = {
  async 'The first start tells what the app does and asks for its permissions, once'(scene) {
    const { page, say, look } = scene;
    await page.goto('/');
    await page.getByText(say('Your home in your hand')).waitFor();
    await look('slide 1');
    await press(page, say('Next'));
    await press(page, say('Next'));
    await page.getByRole('button', { name: say('Skip') }).waitFor({ state: 'detached' });
    await look('slide 3');
    await press(page, say('Start'));

    // On Android everybody looks at each permission before he goes on.
    await page.getByRole('heading', { name: say('Permissions') }).waitFor();
    const start = page.getByRole('button', { name: say('Start') });
    if (await start.isEnabled()) throw new Error('Nobody was asked for notifications');
    await press(page, new RegExp(`^${say('Notifications')}`));
    await look('permissions');
    await start.tap();
    await page.getByPlaceholder(say('Phone number')).waitFor();

    await page.reload();
    await page.getByPlaceholder(say('Phone number')).waitFor();
  },

  'A permission granted in the settings shows when the app comes back': {
    phone: { permissions: [] },
    async run({ page, say }) {
      await page.goto('/');
      await press(page, say('Skip'));
      await page
        .getByRole('button', { name: `${say('Location')}, ${say('not allowed')}` })
        .waitFor();
      await page.context().grantPermissions(['geolocation', 'notifications']);
      // The app hears of its return as browsers tell it.
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
      await page.getByRole('button', { name: `${say('Location')}, ${say('allowed')}` }).waitFor();
      await press(page, say('Start'));
    },
  },

  async 'Language and look are changed at once and outlive a restart'(scene) {
    const { page, look } = scene;
    await openMenu(scene);
    await press(page, /^Language/);
    await page.getByText('日本語').tap();
    await page.getByText('外観').tap();
    await page.getByRole('radio', { name: 'ダーク' }).tap();
    await page.getByRole('tab', { name: 'ホーム' }).tap();
    await page.getByRole('switch', { name: 'Wall lamps' }).waitFor();
    await look('home in another language');

    await page.reload();
    await page.getByRole('tab', { name: 'メニュー' }).tap();
    await page.getByText('ダーク', { exact: true }).waitFor();
    await look('menu in another language');
  },

  async 'Name, picture and password of the profile are changed for good'(scene) {
    const { page, simulation, say, look } = scene;
    await openMenu(scene);
    await press(page, /Lan Tran/);
    await press(page, say('Change your picture'));
    const choosing = page.waitForEvent('filechooser');
    await press(page, say('Choose a picture'));
    await (await choosing).setFiles(picture);
    await page.locator('image').last().waitFor();

    await press(page, new RegExp(`^${say('Name')}`));
    await page.getByRole('textbox').fill('  ');
    await press(page, say('Save'));
    await page.getByText(say('Name must not be empty.')).first().waitFor();
    await page.getByRole('textbox').fill('Lan Pham');
    await press(page, say('Save'));
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await look('profile');

    await press(page, say('Change password'));
    await page.getByPlaceholder(say('Old password')).fill('wrong');
    await page.getByPlaceholder(say('Password'), { exact: true }).fill('garden-99');
    await page.getByPlaceholder(say('Repeat the password')).fill('garden-99');
    await press(page, say('Save'));
    await page.getByText(say('The account or the password is wrong.')).first().waitFor();
    await page.getByPlaceholder(say('Old password')).fill(demoLogin.password);
    await press(page, say('Save'));
    await page.getByRole('dialog').waitFor({ state: 'detached' });

    await page.reload();
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await page.getByText('Lan Pham').waitFor();
    const [user] = simulation.world.accounts;
    if (!user?.avatar.includes('/uploads/')) throw new Error(`The picture is ${user?.avatar}`);
  },

  async 'Only the staff sees its menu'(scene) {
    const { page, simulation, look } = scene;
    await openMenu(scene);
    if (await page.getByText('Admin').isVisible()) throw new Error('Everybody sees the staff menu');

    const [user] = simulation.world.accounts;
    if (user) user.role_id = 1;
    await page.reload();
    await page.getByRole('tab', { name: scene.say('Menu') }).tap();
    await press(page, 'Admin');
    await page.getByRole('switch', { name: 'Hiển thị store mới' }).tap();
    await page.getByRole('switch', { name: 'Hiển thị store mới', checked: true }).waitFor();
    await look('staff menu');
  },
};
