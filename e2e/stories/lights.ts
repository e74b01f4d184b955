import type { Device } from '../../simulator/devices/device';
import type { LampState } from '../../simulator/devices/ledDrivers';
import { partnerLight } from '../../simulator/devices/partnerLight';
import { showLamp } from '../../simulator/devices/showLamp';
import { stairLed } from '../../simulator/devices/stairLeds';
import type { Simulation } from '../../simulator/simulation';
import { lamp, signIn, until } from '../steps';
import type { Scene, Stories, Story } from '../story';

const phone: Story['phone'] = {
  geolocation: { latitude: 21.03, longitude: 105.85 },
  permissions: ['geolocation', 'notifications'],
};

/** The lamps of the LED network in the living room, its root first. */
const lampsOf = ({ world }: Simulation): Device<LampState>[] =>
  [...world.devices.values()].filter(({ model }) => model.kind === 'dled').slice(0, 3);

const openRoom = async ({ page, say }: Scene, room: string) => {
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
};

/** Opens the screen of a network with a long press on its tile. */
async function openLamps(scene: Scene) {
  await openRoom(scene, 'Living room');
  await lamp(scene.page, 'Ceiling spots').last().click({ delay: 900 });
  await scene.page.getByRole('heading', { name: 'Ceiling spots' }).waitFor();
}

/** Moves a slider with the keys of a keyboard. */
async function slide({ page, say }: Scene, name: string, ...keys: string[]) {
  const slider = page.getByRole('slider', { name: say(name) });
  await slider.focus();
  for (const key of keys) await page.keyboard.press(key);
}

export const stories: Stories = {
  'A lamp is dimmed and made warmer, and its tile shows what it reports': async (scene) => {
    const { page, say, look, simulation } = scene;
    const [root, shelf] = lampsOf(simulation);
    await signIn(page, say);
    await openLamps(scene);
    await look('lamp');
    await slide(scene, 'Brightness', 'PageUp', 'PageUp');
    await page.getByText('80%').first().waitFor();
    await slide(scene, 'Warmth', 'End');
    await until(() => shelf?.state.brightness === 80 && shelf.state.warmth === 100);
    await look('lamp, bright and warm');

    // Somebody at the lamp itself.
    root?.model.events?.press?.(root);
    await page.getByRole('switch', { name: 'Ceiling spots', checked: false }).last().waitFor();
    await look('lamp, off');
    await page.getByRole('button', { name: say('Relaxing evening') }).tap();
    await until(() => root?.state.brightness === 40 && root.state.isOn);
    await page.getByRole('button', { name: say('Back') }).tap();
    await lamp(page, 'Ceiling spots', true).getByText('40%').waitFor();
  },

  'Without any network the lamps nearby are dimmed over Bluetooth': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const [root, shelf] = lampsOf(simulation);
      await signIn(page, say);
      await openLamps(scene);
      simulation.broker.close('main', 'second');
      await page.getByRole('button', { name: say('End the Bluetooth connection') }).waitFor();
      await slide(scene, 'Brightness', 'PageDown', 'PageDown', 'PageDown');
      await until(() => root?.state.brightness === 30 && shelf?.state.brightness === 30);
      await page.getByText(`${say('On')} · 30%`).waitFor();
      await look('lamp over Bluetooth');
    },
  },

  'Each lamp is switched alone, and one that is silent shows as offline': async (scene) => {
    const { page, say, look, simulation } = scene;
    const [, shelf, picture] = lampsOf(simulation);
    if (picture) picture.mood = 'silent';
    await signIn(page, say);
    await openLamps(scene);
    await page.getByText(say('Lamps'), { exact: true }).tap();
    const silent = page.getByRole('switch', { name: 'Picture spots' });
    await silent.getByText(say('Offline')).waitFor();
    await page.getByRole('switch', { name: 'Shelf spots', checked: true }).tap();
    await page.getByRole('switch', { name: 'Shelf spots', checked: false }).waitFor();
    await look('lamps');
    if (shelf?.state.isOn) throw new Error('The lamp itself is on');
  },

  'Lamps are put into a group, and a light scene is made for it': async (scene) => {
    const { page, say, look, simulation } = scene;
    const [root, shelf, picture] = lampsOf(simulation);
    const button = (name: string) => page.getByRole('button', { name: say(name), exact: true });
    const closed = (name: string) =>
      page.getByRole('heading', { name: say(name) }).waitFor({ state: 'hidden' });
    await signIn(page, say);
    await openLamps(scene);
    await button('Settings').tap();
    await page.getByText(say('Groups of lamps')).waitFor();
    await look('lamp settings');
    await page.getByText(say('Groups of lamps')).tap();
    const group = page.getByText(say('Group %{number}').replace('%{number}', '1'), { exact: true });
    await group.tap();
    for (const name of ['Shelf spots', 'Picture spots'])
      await page.getByRole('checkbox', { name }).tap();
    await look('group of lamps');
    await button('Save').tap();
    await page.getByText(say('Has lamps'), { exact: true }).waitFor();
    await look('groups of lamps');
    await button('Back').last().tap();
    await page.getByText(say('Light scenes')).last().tap();
    await look('light scenes');
    await button('New light scene').tap();
    await page.getByPlaceholder(say('Name')).fill('Reading corner');
    await page.getByRole('radio', { name: say('A light for each group') }).tap();
    await look('new light scene');
    await page.getByText(say('Choose groups')).tap();
    await group.last().tap();
    await slide(scene, 'Brightness', 'End');
    await look('light of a group');
    await button('Save').last().tap();
    await look('choose groups');
    await button('Save').last().tap();
    await closed('Choose groups');
    await button('Save').last().tap();
    await closed('New light scene');
    await button('Back').last().tap();
    await closed('Light scenes');
    await button('Back').last().tap();
    await button('Reading corner').tap();
    await until(() => shelf?.state.brightness === 100 && picture?.state.brightness === 100);
    if (root?.state.brightness === 100) throw new Error('A lamp of no group shines too');
  },

  'Stairs are lit, their steps counted, a sensor linked and a broken light replaced': async (
    scene,
  ) => {
    const { page, say, look, simulation } = scene;
    const [stairs] = [...simulation.world.devices.values()].filter(
      ({ model }) => model === stairLed,
    );
    const press = (name: string) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    const row = (name: string) => page.getByText(say(name), { exact: true }).last();
    await signIn(page, say);
    await openRoom(scene, 'Stairs');
    await page.getByText('Stair lights').last().tap();
    await page.getByRole('heading', { name: 'Stair lights' }).waitFor();
    await slide(scene, 'Warmth', 'End');
    await until(() => stairs?.state.warmth === 100 && stairs.state.brightness === 70);
    await row('How the steps light up').tap();
    await row('All steps at once').tap();
    await until(() => stairs?.state.mode === 2);
    await look('stairs');

    await press('Settings');
    await row('Number of steps').tap();
    const steps = page.getByRole('textbox', { name: say('Steps of the first flight') });
    await steps.fill('51');
    await press('Save');
    await page.getByText(say('A flight has at most 50 steps.')).waitFor();
    await look('number of steps');
    await steps.fill('14');
    await press('Save');
    await until(() => stairs?.state.steps[0] === 14);
    await look('stairs, settings');

    await row('Sensors of the stairs').tap();
    await page.getByText(say('Distance sensor %{number}').replace('%{number}', '2')).tap();
    await look('new sensor');
    await until(() => stairs?.state.sensors[1] === 1);
    await page.getByText(`${say('Stair sensor')} 1`).tap();
    await page.getByRole('radio', { name: 'Sensor below' }).tap();
    await look('choose a stair sensor');
    await press('Link');
    await page.getByRole('button', { name: `${say('Stair sensor')} 1 Sensor below` }).waitFor();
    await look('stairs, sensors');
    await press('Back');

    await row('Lights of the steps').tap();
    await row('Does not answer').waitFor();
    await page.getByText('14', { exact: false }).last().waitFor();
    await look('lights of steps');
    await press(say('Replace light %{number}').replace('%{number}', '7'));
    await press('OK');
    await page.getByText(say('The new light is in use.')).waitFor();
    await row('Does not answer').waitFor({ state: 'hidden' });
  },

  'A stair switch is linked with a further switch and with a sensor of the house': async (
    scene,
  ) => {
    const { page, say, look } = scene;
    const row = (name: string) => page.getByText(say(name), { exact: true }).last();
    await signIn(page, say);
    await openRoom(scene, 'Stairs');
    await lamp(page, 'Stair lamp').last().click({ delay: 900 });
    await row('Further switches of the stairs').tap();
    await row('Tap to link').tap();
    await page
      .getByRole('button', { name: say('Unlink “%{id}”').slice(0, -6) })
      .nth(1)
      .waitFor();
    await look('linked switches');
    await page
      .getByRole('button', { name: say('Back') })
      .last()
      .tap();

    await row('Sensor of the house').tap();
    await page.getByRole('checkbox', { name: 'Sensor above' }).tap();
    await look('sensor of stairs');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await page.getByText(say('Success')).first().waitFor();
  },

  'New lamps join those of the house over Bluetooth': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const [root] = lampsOf(simulation);
      const press = (name: string) =>
        page
          .getByRole('button', { name: say(name), exact: true })
          .last()
          .tap();
      await signIn(page, say);
      await openLamps(scene);
      await press('Settings');
      await page.getByText(say('Settings of the lamps')).tap();
      await press('New lamps');
      const switches = page.getByRole('switch', { name: say('Test lamp %{name}').slice(0, -8) });
      await switches.nth(1).waitFor();
      await switches.first().tap();
      await look('new lamps');
      // One that has been tried out is found again.
      await press('Back');
      await press('New lamps');
      await switches.nth(1).waitFor();
      await switches.first().tap();
      await press('Add to lamps of the house');
      await page.getByText('Ceiling spots').last().tap();
      await look('lamps are added');
      await press('Done');
      await until(() => root?.state.net?.lamps.size === 5);
      await page.getByText('led 4').waitFor();
      await look('settings of lamps');
    },
  },

  'New lamps get a main lamp of their own, which joins the Wi-Fi': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const press = (name: string) =>
        page
          .getByRole('button', { name: say(name), exact: true })
          .last()
          .tap();
      await signIn(page, say);
      await openLamps(scene);
      await press('Settings');
      await page.getByText(say('Settings of the lamps')).tap();
      await press('New lamps');
      await page
        .getByText(/^(Lamp|Đèn) /)
        .nth(1)
        .waitFor();
      await press('Begin with a main lamp');
      await page.getByRole('textbox', { name: say('Name of the Wi-Fi') }).fill('Lan home');
      await look('Wi-Fi of lamps');
      await press('Next');
      await press('Done');
      await look('name of the main lamp');
      await press('Save');
      await until(() =>
        [...simulation.world.devices.values()].some(({ received }) =>
          received.some(({ dled, ls_index }) => dled === 6 && String(ls_index) === '1'),
        ),
      );
    },
  },

  'A remote is taught to the lamps, and another lamp connects them to the Wi-Fi': async (scene) => {
    const { page, say, look, simulation } = scene;
    const [root, shelf] = lampsOf(simulation);
    const press = (name: string) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    await signIn(page, say);
    await openLamps(scene);
    await press('Settings');
    await page.getByText(say('Remotes'), { exact: true }).tap();
    await press('New remote');
    await look('new remote');
    await page.getByText('ZEL R6').waitFor();
    await until(() => root?.state.remotes.length === 1);
    await look('remotes');
    await press('Back');

    await page.getByText(say('Change the main lamp')).tap();
    await page.getByRole('button', { name: 'Shelf spots' }).tap();
    await look('change the main lamp');
    await press('Save');
    await until(() => shelf?.state.net?.lamps.get(0) === shelf);
    await page.getByText(say('Changing the main lamp...')).waitFor({ state: 'hidden' });
    await look('main lamp changed');
  },

  'A DALI master finds the lamps on its line': async (scene) => {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openRoom(scene, 'Study');
    // One without lamps offers it at once; later it stands among its settings.
    await lamp(page, 'Office lights').last().click({ delay: 900 });
    await page.getByText(say('Find DALI lamps')).tap();
    await look('DALI, searching');
    await page.getByText(say('All lamps found')).last().waitFor();
    await look('DALI, found');
  },

  'The panel light of a partner takes on a mood': async (scene) => {
    const { page, say, look, simulation } = scene;
    const [panel] = [...simulation.world.devices.values()].filter(
      ({ model }) => model === partnerLight,
    );
    await signIn(page, say);
    await openRoom(scene, 'Study');
    await lamp(page, 'Panel light').last().click({ delay: 900 });
    await page.getByRole('button', { name: say('Guests') }).tap();
    await until(() => panel?.state.brightness === 100 && panel.state.warmth === 100);
    await page.getByText('100%').nth(1).waitFor();
    await look('panel light');
  },

  'Staff shows a lamp that is driven over Bluetooth alone': {
    phone,
    async run({ page, say, look, simulation }) {
      const [user] = simulation.world.accounts;
      if (user) user.role_id = 1;
      const shown = [...simulation.world.air.peripherals.values()].find(
        ({ device }) => device.model === showLamp,
      );
      await signIn(page, say);
      await page.getByRole('tab', { name: say('Menu') }).tap();
      await page.getByText('Admin').tap();
      await page.getByText('Sovelan SmartLighting').tap();
      await page.getByRole('button', { name: 'Tìm kiếm thiết bị' }).tap();
      await page.getByText('RSSI').tap();
      await page.getByRole('button', { name: 'Thể thao' }).tap();
      await page.getByText('Độ sáng: 100%').waitFor();
      await page.getByText('Chế độ tự động').tap();
      await until(() => shown?.device.state.colored.mode === 2);
      await look('lamp of the staff');
    },
  },
};
