import type { Locator, Page } from 'playwright-core';
import { login } from '../../simulator/broker';
import { demoLogin } from '../../simulator/houses/demo';
import { tokenOf } from '../../simulator/server/sessions';
import { lamp, openLogin, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** The account screens, found by the words that stand on them. The screens below the top one are hidden. */
const formOf = ({ page, say }: Scene) => {
  const button = (role: 'button' | 'tab' | 'checkbox') => (name: string) =>
    page
      .getByRole(role, { name: say(name), exact: true })
      .filter({ visible: true })
      .tap();
  return {
    field: (name: string): Locator =>
      page.getByPlaceholder(say(name), { exact: true }).filter({ visible: true }),
    press: button('button'),
    tick: button('checkbox'),
    choose: button('tab'),
    /** A text below a field; the banner at the top says the same for a moment. */
    reads: (text: string) => page.getByText(say(text), { exact: true }).last().waitFor(),
  };
};

const lastCode = ({ simulation }: Scene) => simulation.world.letters.at(-1)?.code ?? '';

async function openMenu(page: Page) {
  await page.getByRole('tab', { name: 'Menu' }).tap();
}
async function signOut(page: Page) {
  await openMenu(page);
  await page.getByText('Sign out', { exact: true }).tap();
  await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).tap();
  await page.getByRole('button', { name: 'Sign in' }).waitFor();
}

/** All that the browser keeps of the app, as whoever holds the phone can read it. */
const kept = (page: Page) =>
  page.evaluate(async () => {
    const database = await new Promise<IDBDatabase>((done) => {
      const opening = indexedDB.open('storage');
      opening.onsuccess = () => done(opening.result);
    });
    const texts = database.transaction('texts').objectStore('texts');
    const all = <T>(request: IDBRequest<T[]>) =>
      new Promise<T[]>((done) => {
        request.onsuccess = () => done(request.result);
      });
    const [keys, values] = await Promise.all([all(texts.getAllKeys()), all(texts.getAll())]);
    const files = (await caches.open('files.avatars')).keys();
    return {
      keys: keys.map(String),
      open: JSON.stringify([{ ...localStorage }, { ...sessionStorage }, values]),
      files: (await files).length,
    };
  });

export const stories: Stories = {
  async 'Somebody registers with a code, and is at home'(scene) {
    const { page, say, look } = scene;
    await openLogin(page, say);
    await formOf(scene).press('Create one');
    await page.getByRole('button', { name: /: Vietnam/ }).tap();
    await page
      .getByRole('button', { name: /United States/ })
      .first()
      .tap();
    // The country decides the language.
    const { field, press, tick, choose, reads } = formOf({ ...scene, say: (text) => text });
    await press('Continue');
    await press('Send code');
    await reads('Please agree to the terms first.');
    await tick('I agree to the terms');
    await choose('Email');
    await field('Email address').fill(demoLogin.email);
    await press('Send code');
    await reads('This email address already has an account.');
    await look('register');
    await choose('Phone number');
    await field('Phone number').fill('201 555 0123');
    await press('Send code');
    await field('Code').fill('123456');
    await press('Confirm');
    await reads('The code is wrong or has expired.');
    await look('code');
    await field('Code').fill(lastCode(scene));
    await press('Confirm');

    await field('Name').fill('Mai');
    await field('Password').fill('short');
    await press('Create account');
    await reads('The password needs at least 8 characters.');
    await reads('The two passwords are not the same.');
    await look('new account');
    await field('Password').fill('mai-2580!');
    await field('Repeat the password').fill('mai-2580!');
    await press('Date of birth');
    await look('birthday');
    await press('Done');
    await press('Create account');
    await page.getByRole('tablist').waitFor();
    const made = scene.simulation.world.accounts.at(-1);
    if (made?.phone !== '+12015550123' || made.birth_day !== '1990/01/01')
      throw new Error(`Not what was entered: ${JSON.stringify(made)}`);
  },

  'An e-mail address is proven after a captcha': {
    scenario: 'captcha',
    async run(scene) {
      const { page, simulation, say, look } = scene;
      const { field, press, choose } = formOf(scene);
      await openLogin(page, say);
      await press('Forgot password?');
      await choose('Email');
      await field('Email address').fill(`${demoLogin.email} `);
      await press('Send code');
      await look('captcha');
      await press('Cancel');
      await press('Send code');
      if (simulation.world.letters.length) throw new Error('A code was sent before the captcha');
      await page.frameLocator('iframe').getByRole('button').tap();
      await field('Code').waitFor();
      if (simulation.world.letters.length !== 1) throw new Error('Not one code was sent');
    },
  },

  async 'A forgotten password is replaced, also when the app was closed for the code'(scene) {
    const { page, say, look } = scene;
    const { field, press, reads } = formOf(scene);
    await openLogin(page, say);
    await press('Forgot password?');
    await field('Phone number').fill('Lan');
    await press('Send code');
    await reads('This phone number is not valid.');
    await field('Phone number').fill('0900000000');
    await press('Send code');
    await reads('No account has this phone number.');
    await field('Phone number').fill(demoLogin.phone);
    await press('Send code');
    await field('Code').waitFor();

    await page.reload();
    await press('Forgot password?');
    await field('Code').fill(lastCode(scene));
    await press('Confirm');
    await field('Password').fill('new-2580!');
    await field('Repeat the password').fill('new-2580!');
    await look('new password');
    await press('Confirm');

    await field('Phone number').fill(demoLogin.phone);
    await field('Password').fill(demoLogin.password);
    await press('Sign in');
    await reads('The account or the password is wrong.');
    await look('wrong password');
    await field('Password').fill('new-2580!');
    await press('Sign in');
    await page.getByRole('tablist').waitFor();
  },

  async 'An account that was here before is back with one tap, until it is removed'(scene) {
    const { page, look } = scene;
    const { field, press, tick, choose } = formOf(scene);
    await openLogin(page);
    await choose('Email');
    await field('Email address').fill(demoLogin.email);
    await field('Password').fill(demoLogin.password);
    await tick('Save password');
    await press('Sign in');
    await page.getByRole('tablist').waitFor();
    await signOut(page);
    // The form has filled itself.
    await press('Sign in');
    await page.getByRole('tablist').waitFor();
    await signOut(page);

    await choose('Phone number');
    await press('Saved accounts');
    await look('saved accounts');
    await page.getByText(demoLogin.email.toUpperCase()).tap();
    await field('Email address').waitFor();
    await press('Saved accounts');
    await page.getByRole('button', { name: `Remove saved account: ${demoLogin.email}` }).tap();
    await look('remove account');
    await press('Delete');
    await page.getByText('Nothing here yet').waitFor();
    await page.reload();
    await field('Phone number').waitFor();
  },

  async 'A server in trouble is told in words, and signing in works once it is well'(scene) {
    const { page, simulation, say } = scene;
    const { field, press } = formOf(scene);
    const { api } = simulation.world;
    await openLogin(page, say);
    await press('Sign in');
    await page.getByText(say('Please enter a phone number.')).waitFor();
    await field('Phone number').fill(demoLogin.phone);
    await field('Password').fill(demoLogin.password);
    for (const [mood, text] of [
      ['badGateway', 'The data could not be loaded. Please try again later.'],
      ['notJson', 'The data could not be loaded. Please try again later.'],
      ['down', 'No connection to the server. Please check your internet connection.'],
    ] as const) {
      api.main = mood;
      api.backup = mood;
      await press('Sign in');
      await page.getByRole('alert').getByText(say(text)).last().waitFor();
    }
    api.backup = 'well';
    await press('Sign in');
    await page.getByRole('tablist').waitFor();
  },

  async 'Anybody tries the app with the code of the demo page, until the app is closed'(scene) {
    const { page, simulation, say, look } = scene;
    const { press } = formOf(scene);
    await openLogin(page, say);
    await press('Demo');
    await page.getByText(say('Choose a picture of the code')).waitFor();
    await look('demo');
    const code = await page.request.get(`${simulation.address}pages/demo/code.png`);
    const picture = { name: 'code.png', mimeType: 'image/png', buffer: await code.body() };
    await page.locator('input[type=file]').setInputFiles(picture);
    await page.getByText('Ceiling lamp').first().waitFor();
    // Others share the account with him.
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await page.getByRole('button', { name: /Guest/ }).tap();
    await press('Delete account');
    await page
      .getByText(
        say(
          'This is a demo account that everybody shares. Sign in with your own account to change it.',
        ),
      )
      .waitFor();
    await page.reload();
    await page.getByRole('button', { name: say('Sign in') }).waitFor();
  },

  async 'The keyboard hides no field'(scene) {
    const { page, say } = scene;
    const { field, press } = formOf(scene);
    const window = page.viewportSize() ?? { width: 390, height: 844 };
    const typeInto = async (entry: Locator) => {
      await entry.tap();
      await page.setViewportSize({ ...window, height: 360 });
      await page.waitForFunction(() => {
        const entry = document.activeElement;
        if (!entry?.matches('input, textarea')) return false;
        const { left, top, width, height } = entry.getBoundingClientRect();
        // Nothing else may lie on it either.
        const isSeen = document.elementFromPoint(left + width / 2, top + height / 2) === entry;
        return isSeen && top >= 0 && top + height <= innerHeight;
      });
      await page.setViewportSize(window);
    };
    await openLogin(page, say);
    await typeInto(field('Phone number'));
    await typeInto(field('Password'));
    await press('Forgot password?');
    await typeInto(field('Phone number'));
    await press('Back');

    await field('Phone number').fill(demoLogin.phone);
    await field('Password').fill(demoLogin.password);
    await press('Sign in');
    await page.getByRole('tab', { name: say('Room'), exact: true }).tap();
    await press('Add a room');
    await typeInto(page.getByLabel(say('Name of the room')));
    await page.keyboard.press('Escape');
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await page.getByRole('button', { name: /Lan Tran/ }).tap();
    await press('Change password');
    for (const name of ['Old password', 'Password', 'Repeat the password'])
      await typeInto(field(name));
  },

  async 'Who closes his account leaves no login behind'(scene) {
    const { page } = scene;
    const { field, press, tick } = formOf(scene);
    await openLogin(page);
    await field('Phone number').fill(demoLogin.phone);
    await field('Password').fill(demoLogin.password);
    await tick('Save password');
    await press('Sign in');
    await openMenu(page);
    await page.getByRole('button', { name: /Lan Tran/ }).tap();
    await press('Delete account');
    await press('Delete');
    await page.getByText('The account is closed.').waitFor();
    await press('Saved accounts');
    await page.getByText('Nothing here yet').waitFor();
    await page.reload();
    await field('Phone number').waitFor();
    if (await field('Password').inputValue()) throw new Error('The form has filled itself');
  },

  async 'The account knows where it was signed in'({ page, look }) {
    await signIn(page);
    await openMenu(page);
    await page.getByRole('button', { name: /Lan Tran/ }).tap();
    await page.getByText('Sign-in history').tap();
    await page.getByRole('button', { name: /Pixel of Lan - android 14/ }).waitFor();
    await page.getByText('Tablet in the kitchen - ios 17.2').waitFor();
    await look('sign-ins');
  },

  async 'Nothing secret lies open on the phone'(scene) {
    const { page, simulation } = scene;
    const { field, press, tick } = formOf(scene);
    await openLogin(page);
    await field('Phone number').fill(demoLogin.phone);
    await field('Password').fill(demoLogin.password);
    await tick('Save password');
    await press('Sign in');
    await lamp(page, 'Ceiling lamp').tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();

    const belongings = [
      'user',
      'accounts',
      'rememberedLogin',
      'brokers',
      'house',
      'houses',
      'rooms',
    ];
    let stored = await kept(page);
    while (!belongings.every((name) => stored.keys.includes(`sealed.${name}`))) {
      await page.waitForTimeout(100);
      stored = await kept(page);
    }
    const [account] = simulation.world.accounts;
    const secrets = {
      password: demoLogin.password,
      'password as it is sent': account?.password ?? '',
      token: tokenOf(simulation.world, account?.id ?? 0),
      'login of the broker': login.pass,
      'keys of a gateway': 'netkey-',
      "a device's own key": 'aesKey',
    };
    const found = Object.entries(secrets).flatMap(([name, text]) =>
      !text || stored.open.includes(text) ? [name] : [],
    );
    if (found.length) throw new Error(`In the clear: ${found}`);
  },

  async 'The next person on the phone finds nothing of the one before'({ page, simulation, look }) {
    const first = simulation.world.accounts[0];
    const next = simulation.world.accounts[1];
    if (!first || !next) throw new Error('Two accounts are needed');
    next.password = first.password;
    await signIn(page);
    await page.getByText('Ceiling lamp').first().waitFor();
    await signOut(page);
    await look('signed out');

    const left = await kept(page);
    const belongings = left.keys.filter((key) => /user|house|room|device|token|broker/i.test(key));
    if (belongings.some((key) => !key.startsWith('sealed.broker')) || left.files)
      throw new Error(`Left behind: ${belongings}, ${left.files} pictures`);
    if (/Lan Tran|0912345678|token|sovelan_/.test(left.open)) throw new Error(`Kept: ${left.open}`);

    await page.getByPlaceholder('Phone number').fill(next.phone);
    await page.getByPlaceholder('Password').fill(demoLogin.password);
    await page.getByRole('button', { name: 'Sign in' }).tap();
    await page.getByText('Lanterns').first().waitFor();
    if (await page.getByText('Ceiling lamp').count()) throw new Error('The lamp of the first');
  },

  async 'A sign-in on another phone ends the session on this one'({ page, simulation }) {
    await signIn(page);
    await page.getByText('Ceiling lamp').first().waitFor();
    const other = await page.context().browser()?.newContext({ baseURL: simulation.address });
    const second = await other?.newPage();
    if (!second) throw new Error('No second phone');
    await signInQuickly(second);
    await page.getByRole('button', { name: 'Sign in' }).waitFor();
    await other?.close();
  },
};

/** On a phone with a mouse. */
async function signInQuickly(page: Page) {
  await page.goto('/');
  for (const name of ['Skip', 'Notifications', 'Start'])
    await page.getByRole('button', { name }).click();
  await page.getByPlaceholder('Phone number').fill(demoLogin.phone);
  await page.getByPlaceholder('Password').fill(demoLogin.password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByText('Ceiling lamp').first().waitFor();
}
