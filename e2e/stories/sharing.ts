import type { Page } from 'playwright-core';
import { demoLogin } from '../../simulator/houses/demo';
import { sentKeys } from '../../simulator/server/lockCloud';
import { lamp, signIn, until } from '../steps';
import type { Stories } from '../story';

type Say = (english: string) => string;

const minh = '0987654321';

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().tap();

const seen = (page: Page, text: string) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/** Gives the phone to somebody else. */
async function signInAs(page: Page, say: Say, phone: string) {
  await page.goto('/');
  await page.getByRole('tab', { name: say('Menu') }).tap();
  await page.getByText(say('Sign out'), { exact: true }).tap();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: say('Sign out') })
    .tap();
  await page.getByPlaceholder(say('Phone number')).fill(phone);
  await page.getByPlaceholder(say('Password')).fill(demoLogin.password);
  await page.getByRole('button', { name: say('Sign in') }).tap();
  await page.getByRole('tablist').waitFor();
}

/** Goes to a room and rests a finger on a device's tile until its page opens. */
async function openInfo(page: Page, say: Say, room: string, name: string) {
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  // A lock's tile is no switch.
  const tile = page.getByRole('button', { name, exact: true }).filter({ visible: true });
  await lamp(page, name).or(tile).last().click({ delay: 900 });
  await page.getByRole('heading', { name: say('Device information') }).waitFor();
}

const openPeople = (page: Page, say: Say) =>
  page.getByRole('button', { name: new RegExp(`^${say('Share')} `) }).tap();

async function openHouses(page: Page, say: Say) {
  await page.getByRole('tab', { name: say('Menu') }).tap();
  await press(page, say('Houses'));
}

export const stories: Stories = {
  async 'A house is shared, accepted by the other person, and taken back'({ page, say, look }) {
    await signIn(page, say);
    await openHouses(page, say);
    await press(page, say('Options of “%{name}”').replace('%{name}', 'Garden street 12'));
    await look('options of a house');
    await press(page, say('Share the house'));
    const field = page.getByPlaceholder(say('Phone number of the person'));
    await field.fill('0900000001');
    await page.getByText(say('No account was found.')).waitFor();
    await field.fill(minh);
    await seen(page, 'Minh Pham');
    await page.getByRole('radio', { name: say('All permissions') }).tap();
    await look('share a house');
    await press(page, say('Share'));
    await page.getByRole('tab', { name: say('Shared by me') }).tap();
    await seen(page, 'Minh Pham');
    await look('houses shared by me');

    await signInAs(page, say, minh);
    await openHouses(page, say);
    await page.getByRole('tab', { name: say('Shared with me') }).tap();
    await look('house offered to me');
    await press(page, say('Accept “%{name}”').replace('%{name}', 'Garden street 12'));
    await page.getByRole('tab', { name: say('All houses') }).tap();
    await page.getByRole('radio', { name: 'Garden street 12' }).tap();
    await press(page, say('Back'));
    await page.getByRole('tab', { name: say('Home') }).tap();
    await lamp(page, 'Ceiling lamp').tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();

    await signInAs(page, say, demoLogin.phone);
    await openHouses(page, say);
    await page.getByRole('tab', { name: say('Shared by me') }).tap();
    await press(
      page,
      say('Stop sharing “%{name}” with %{user}')
        .replace('%{name}', 'Garden street 12')
        .replace('%{user}', 'Minh Pham'),
    );
    await look('stop sharing a house');
    await press(page, say('Stop sharing'));
    await page
      .getByText('Minh Pham')
      .filter({ visible: true })
      .first()
      .waitFor({ state: 'hidden' });
  },

  async 'A house is handed over, and belongs to the other person once he says yes'(scene) {
    const { page, say, look, simulation } = scene;
    await signIn(page, say);
    await openHouses(page, say);
    await press(page, say('Options of “%{name}”').replace('%{name}', 'Garden street 12'));
    await press(page, say('Hand the house over'));
    await page.getByRole('tab', { name: say('Email') }).tap();
    await page.getByPlaceholder(say('Email address of the person')).fill('minh@example.com');
    await seen(page, 'Minh Pham');
    await press(page, say('Hand over'));
    // This lock also has an owner in the cloud of its maker.
    await page.getByRole('dialog').getByText('Study door').waitFor();
    await look('hand a house over');
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Hand over') })
      .tap();
    await seen(page, say('On its way to'));
    await look('house on its way');

    await signInAs(page, say, minh);
    await openHouses(page, say);
    await press(page, say('Take over the house'));
    await press(page, say('OK'));
    await press(page, say('Options of “%{name}”').replace('%{name}', 'Garden street 12'));
    const { houses } = simulation.world;
    const owner = houses.find(({ name }) => name === 'Garden street 12')?.owner.name;
    if (owner !== 'Minh Pham') throw new Error(`The house belongs to ${owner}`);
  },

  async 'Several houses and rooms are shared in one go with somebody in the contacts'(scene) {
    const { page, say, look, simulation } = scene;
    await signIn(page, say);
    await openHouses(page, say);
    await press(page, say('Share and hand over'));
    await look('share and hand over');
    await press(page, say('Share rooms'));
    for (const name of ['Study', 'Garden']) await page.getByRole('checkbox', { name }).tap();
    await look('choose rooms to share');
    await press(page, say('Next'));
    await press(page, say('Contacts'));
    await page.getByRole('button', { name: 'Minh Pham' }).tap();
    await seen(page, '0987654321');
    await look('share rooms');
    await press(page, say('Share'));
    await seen(page, say('The devices are shared as soon as they are accepted.'));
    const names = simulation.world.shares.map(({ row, guest }) => `${row.name}: ${guest.name}`);
    if (!names.includes('Desk lamp: Minh Pham') || !names.includes('Path lights: Minh Pham'))
      throw new Error(`Shared: ${names}`);
  },

  async 'A lamp is shared to be switched only, and the guest cannot rename it'(scene) {
    const { page, say, look, simulation } = scene;
    await signIn(page, say);
    await openInfo(page, say, 'Study', 'Desk lamp');
    await openPeople(page, say);
    await seen(page, say('Only you have this device.'));
    await press(page, say('Share with somebody'));
    await page.getByPlaceholder(say('Phone number of the person')).fill(minh);
    await seen(page, 'Minh Pham');
    for (const right of ['Timers', 'Start automations with it', 'Simple settings', 'All settings'])
      await page.getByRole('checkbox', { name: say(right) }).tap();
    await look('share a lamp');
    await press(page, say('Share'));
    await seen(page, say('The devices are shared as soon as they are accepted.'));
    await press(page, say('Back'));
    await seen(page, 'Minh Pham');
    await look('people with a lamp');

    await signInAs(page, say, minh);
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await press(page, say('Shared devices'));
    await page.getByRole('checkbox', { name: 'Desk lamp' }).tap();
    await look('lamp offered to me');
    await press(page, say('Options'));
    await press(page, say('Accept'));
    await look('where to put a lamp');
    await page.getByRole('radio', { name: 'Terrace' }).tap();
    await press(page, say('Accept'));
    await seen(page, say('Nobody offers you a device at the moment.'));
    await press(page, say('Back'));
    await openInfo(page, say, 'Terrace', 'Desk lamp');
    await look('page of a shared lamp');
    await press(page, say('Rename the device'));
    await seen(page, say('You do not have permission to do this.'));
    await press(page, say('Back'));
    await lamp(page, 'Desk lamp').last().tap();
    await lamp(page, 'Desk lamp', true).last().waitFor();
    const { rights } = simulation.world.shares.find(({ row }) => row.name === 'Desk lamp') ?? {};
    if (String(rights) !== 'control,history') throw new Error(`He may: ${rights}`);
  },

  async 'Somebody refuses a device, and the owner ends a share'({ page, say, look, simulation }) {
    const { world } = simulation;
    const [lan, other] = world.accounts;
    const rows = world.houses.flatMap(({ rooms }) => rooms.flatMap((room) => room.rows));
    const share = (name: string, owner = lan, guest = other) => {
      const row = rows.find((entry) => entry.name === name);
      if (row && owner && guest) world.shares.push({ row, owner, guest, rights: ['all'] });
    };
    share('Printer');
    share('Pond pump', other, lan);
    await signIn(page, say);
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await press(page, say('Shared devices'));
    await page.getByRole('checkbox', { name: 'Pond pump' }).tap();
    await press(page, say('Options'));
    await press(page, say('Refuse'));
    await seen(page, say('Nobody offers you a device at the moment.'));
    await page.getByRole('tab', { name: say('Shared by me') }).tap();
    await page.getByRole('checkbox', { name: say('Choose all') }).tap();
    await look('devices shared by me');
    await press(page, say('Options'));
    await press(page, say('Stop sharing'));
    await seen(page, say('You share no device yet.'));
    if (world.shares.some(({ owner }) => owner === lan))
      throw new Error('Something is still shared');
  },

  async 'A key to a lock is taken back after the share, even when that fails at first'(scene) {
    const { page, say, look, simulation } = scene;
    const keys = () => sentKeys(simulation.world).length;
    await signIn(page, say);
    await openInfo(page, say, 'Study', 'Study door');
    await openPeople(page, say);
    // Twice, which leaves one key.
    for (const _ of [1, 2]) {
      await press(page, say('Share with somebody'));
      await page.getByPlaceholder(say('Phone number of the person')).fill(minh);
      await seen(page, 'Minh Pham');
      await press(page, say('Share'));
      await seen(page, say('The devices are shared as soon as they are accepted.'));
      await press(page, say('Back'));
      await seen(page, 'Minh Pham');
    }
    if (keys() !== 1) throw new Error(`Minh has ${keys()} keys`);

    const cloud = '**/v3/key/delete';
    await page.route(cloud, (request) => request.abort());
    const end = say('Stop sharing “%{name}” with %{user}');
    await press(page, end.replace('%{name}', 'Study door').replace('%{user}', 'Minh Pham'));
    await press(page, say('Stop sharing'));
    await page.getByRole('dialog').getByText('Study door').waitFor();
    await look('key not taken back');
    await press(page, say('Close'));
    await seen(page, say('May still be able to use it'));
    await look('person who may still have a key');
    if (keys() !== 1) throw new Error('The key is gone');

    await page.unroute(cloud);
    await page.goto('/');
    await page.getByRole('tablist').waitFor();
    await until(() => keys() === 0);
  },

  async 'A gate is shared for certain hours, which are changed later'({ page, say, look }) {
    await signIn(page, say);
    await page.getByRole('tab', { name: say('Room') }).tap();
    await page.getByRole('button', { name: 'Garden, ' }).tap();
    await page.getByRole('button', { name: 'Field gate', exact: true }).last().tap();
    await press(page, say('Share'));
    await look('people with a gate');
    await press(page, say('Share with somebody'));
    await press(page, say('Add hours'));
    await look('add hours');
    await press(page, say('Save'));
    await seen(page, say('The hours are saved.'));
    await page.getByPlaceholder(say('Phone number of the person')).fill(minh);
    // Hours that were just added are meant.
    await page.getByRole('checkbox', { name: '08:00 - 17:00', checked: true }).waitFor();
    await look('share a gate');
    await press(page, say('Share'));
    await seen(page, `${say('Hours')} (1)`);
    await look('people with hours');
    await page.getByRole('button', { name: /\d\d:\d\d - / }).tap();
    await look('hours of a gate');
    await page.getByRole('button', { name: /\d\d:\d\d - .*\(1\)/ }).tap();
    await seen(page, 'Minh Pham');
    await look('people of some hours');
    await press(page, `${say('Take the person out')}: Minh Pham`);
    await press(page, say('Delete'));
    await seen(page, say('These hours limit nobody.'));
    await press(page, say('Add people'));
    await page.getByRole('checkbox', { name: 'Minh Pham' }).tap();
    await look('add people to hours');
    await press(page, say('Save'));
    await seen(page, 'Minh Pham');
    await press(page, say('Back'));
    await page.getByRole('button', { name: say('Delete the hours') }).tap();
    await press(page, say('Delete'));
    await seen(page, say('No hours are set: the device can be used at any time.'));
  },

  async 'A device is taken over with the code that its owner shows'({ page, say, look }) {
    await signIn(page, say);
    await openInfo(page, say, 'Study', 'Desk lamp');
    await openPeople(page, say);
    await press(page, say('Show a QR code'));
    const code = page.getByRole('img', { name: say('QR code of the device') });
    await look('code of a device');
    const picture = { name: 'code.png', mimeType: 'image/png', buffer: await code.screenshot() };

    await signInAs(page, say, minh);
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await press(page, say('Receive a device by QR code'));
    await page.getByText(say('Choose a picture of the code')).waitFor();
    await look('scan a device');
    await page.locator('input[type=file]').setInputFiles(picture);
    await seen(page, say('The device waits for you under “Shared devices”.'));
    await press(page, say('Back'));
    await press(page, say('Shared devices'));
    await page.getByRole('checkbox', { name: 'Desk lamp' }).waitFor();
  },

  async 'Several devices are shared in one go, but none of other people'(scene) {
    const { page, say, look, simulation } = scene;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await press(page, say('Share several devices'));
    await page.getByRole('checkbox', { name: 'Gateway' }).tap();
    await seen(page, say('Gateways cannot be shared by themselves. Share the house instead.'));
    await page.getByPlaceholder(say('Search for a device')).fill('LAMP');
    for (const name of ['Ceiling lamp', 'Desk lamp'])
      await page.getByRole('checkbox', { name }).tap();
    await look('choose devices to share');
    await press(page, say('Next'));
    await page.getByPlaceholder(say('Phone number of the person')).fill(minh);
    await seen(page, 'Minh Pham');
    await press(page, say('Share'));
    await seen(page, say('The devices are shared as soon as they are accepted.'));
    const { shares } = simulation.world;
    const names = shares.filter(({ guest }) => guest.phone === minh).map(({ row }) => row.name);
    if (String(names) !== 'Ceiling lamp,Desk lamp') throw new Error(`Shared: ${names}`);
  },
};
