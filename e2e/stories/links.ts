import type { Page } from 'playwright-core';
import type { Device } from '../../simulator/devices/device';
import type { LampState } from '../../simulator/devices/ledDrivers';
import type { LinkedState } from '../../simulator/devices/switches';
import { type ButtonState, NEAR_GATEWAY } from '../../simulator/gateways/links';
import { NEAR_CELLAR } from '../../simulator/houses/links';
import { lamp, signIn, until } from '../steps';
import type { Scene, Stories } from '../story';

const back = ({ page, say }: Scene) =>
  page
    .getByRole('button', { name: say('Back'), exact: true })
    .last()
    .tap();

/** Opens a room, and in it the page of a device. */
async function openPage(scene: Scene, room: string, name: string, isSwitch = false) {
  await holdTile(scene, room, name, isSwitch);
  await scene.page.getByRole('heading', { name: scene.say('Device information') }).waitFor();
}
async function holdTile({ page, say }: Scene, room: string, name: string, isSwitch = false) {
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  const tile = isSwitch
    ? lamp(page, name)
    : page.getByRole('button', { name: new RegExp(`^${name}`) });
  await tile.last().click({ delay: 900 });
}

const named = ({ simulation }: Scene, name: string) =>
  simulation.world.houses
    .flatMap(({ rooms }) => rooms.flatMap(({ rows }) => rows))
    .find((placed) => placed.name === name)?.device as Device;
const landing = (scene: Scene) => named(scene, 'Step lights') as Device<LinkedState>;

const row = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}`) }).last();

/** Something happens at a device, as `simulator/houses/links.ts` lets it. */
const happens = (scene: Scene, name: string, event: string, value: unknown) => {
  const device = named(scene, name);
  device.model.events?.[event]?.(device, value);
};
const MOON_TWICE = 8;
const STAR = 3;

/** Opens what runs by itself in the house, and there the way to make a link. */
async function openAutomations({ page, say }: Scene) {
  await page.getByRole('tab', { name: say('Automation') }).tap();
  await page.getByRole('tab', { name: new RegExp(`^${say('Automations')} \\(`) }).tap();
}
async function makeLink(scene: Scene, sort: string) {
  const { page, say } = scene;
  await page.getByRole('button', { name: say('New automation') }).tap();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: say(sort) })
    .tap();
}
/** Chooses a device in the sheet that a row opens. */
async function choose({ page }: Scene, field: string, name: string) {
  await row(page, field).tap();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: new RegExp(`^${name}`) }).tap();
  await dialog.waitFor({ state: 'hidden' });
}

export const stories: Stories = {
  async 'A key of a scene button switches a lamp, until its link is deleted'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openPage(scene, 'Stairs', 'Landing button');
    await look('scene button');
    await row(page, say('Moon')).tap();
    await page.getByRole('tab', { name: say('Pressed twice') }).tap();
    await page.getByRole('button', { name: say('Add a device') }).tap();
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('button', { name: /^Step lights/ }).tap();
    await page.getByRole('button', { name: say('Switch over') }).tap();
    await page.getByRole('button', { name: say('Add a scene') }).tap();
    await dialog.getByRole('button', { name: 'Film evening' }).tap();
    await dialog.waitFor({ state: 'hidden' });
    await look('scene button key');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await row(page, `${say('Moon')} ${say('Pressed twice')}`).waitFor();
    await look('scene button linked');

    await back(scene);
    happens(scene, 'Landing button', 'press', MOON_TWICE);
    await lamp(page, 'Step lights', true).last().waitFor();

    await lamp(page, 'Step lights').last().click({ delay: 900 });
    await row(page, `${say('Scene buttons')} Landing button`).tap();
    await page.getByRole('button', { name: `${say('Delete')} “Landing button”` }).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Delete'), exact: true })
      .tap();
    await page.getByText(say('No scene button drives this channel.')).waitFor();
    happens(scene, 'Landing button', 'press', MOON_TWICE);
    if (!landing(scene).state.channels[1]?.isOn || landing(scene).state.links.buttons.length)
      throw new Error('The switch still obeys the button');
  },

  async 'A motion sensor lights the stairs, as long and at the hours that are wanted'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openPage(scene, 'Stairs', 'Landing sensor');
    await row(page, say('Linked switches')).tap();
    await page.getByRole('button', { name: say('Add a switch') }).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /^Step lights/ })
      .tap();
    await page.getByRole('button', { name: `${say('Delete')} “Step lights”` }).waitFor();
    await look('stair sensor');

    happens(scene, 'Landing sensor', 'walk', 1);
    await back(scene);
    await back(scene);
    await lamp(page, 'Step lights', true).last().waitFor();
    await lamp(page, 'Step lights').last().click({ delay: 900 });
    await row(page, `${say('Stair sensors')} `).tap();

    await row(page, say('Stays on after a motion')).tap();
    await page.getByRole('button', { name: `${say('Choose a time')}: ${say('more')}` }).tap();
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await row(page, `${say('Stays on after a motion')} 35`).waitFor();

    await page.getByRole('switch', { name: say('Only at certain hours') }).tap();
    await page
      .getByRole('slider', { name: say('Hour') })
      .first()
      .press('ArrowUp');
    await look('hours of a channel');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await page.getByRole('switch', { name: say('Only at certain hours'), checked: true }).waitFor();
    await look('sensors of a channel');

    const [, steps] = landing(scene).state.channels;
    if (!steps) throw new Error('There are no step lights');
    steps.isOn = false;
    happens(scene, 'Landing sensor', 'walk', 1);
    if (steps.isOn) throw new Error('The stairs are lit at the wrong hour');
  },

  async 'Smoke opens the garage door, until somebody ends the link'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openAutomations(scene);
    await makeLink(scene, 'Link a smoke or door sensor');
    await look('new smoke link');
    await choose(scene, say('Choose a sensor'), 'Attic smoke');
    await choose(scene, say('Choose a switch or a roller door'), 'Garage door');
    await look('smoke link');
    await page.getByRole('button', { name: say('Link'), exact: true }).tap();

    await page.getByText(say('Links without the internet')).waitFor();
    await row(page, 'Garage door').waitFor();
    await look('links of the house');
    happens(scene, 'Attic smoke', 'smoke', 1);
    const { state } = named(scene, 'Garage door');
    await until(() => state.percent !== 0);

    await row(page, 'Garage door').tap();
    await look('sensors of a door');
    await page.getByRole('button', { name: `${say('Delete')} “Attic smoke”` }).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Delete'), exact: true })
      .tap();
    await page.getByText(say('No sensor drives this channel.')).waitFor();
    if (state.links.sensors.length) throw new Error('The door still obeys the sensor');
  },

  async 'A sensor near a switch lights it, and two switches follow each other'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openAutomations(scene);
    await makeLink(scene, 'Sensor drives a switch');
    await choose(scene, say('Choose a switch'), 'Cellar light');
    await page.getByText(NEAR_CELLAR).waitFor();
    await look('sensors near a switch');
    await page.getByRole('button', { name: say('Link'), exact: true }).tap();
    await page.getByText(say('Links without the internet')).waitFor();
    await row(page, 'Cellar light').waitFor();
    const cellar = named(scene, 'Cellar light') as Device<LinkedState>;
    happens(scene, 'Cellar light', 'sense', { id: NEAR_CELLAR, value: 1 });
    if (!cellar.state.channels[0]?.isOn) throw new Error('The cellar stays dark');

    await makeLink(scene, 'Two switches follow each other');
    await choose(scene, say('Choose a switch'), 'Cellar light');
    await choose(scene, say('Choose a switch'), 'Step lights');
    await look('two switches');
    await page.getByRole('button', { name: say('Link'), exact: true }).tap();
    const both = page.getByText(/^(Cellar light – Step lights|Step lights – Cellar light)$/);
    await both.waitFor();
    await look('all links');
    happens(scene, 'Cellar light', 'press', 1);
    happens(scene, 'Cellar light', 'press', 1);
    if (!landing(scene).state.channels[1]?.isOn) throw new Error('The steps stay dark');

    await page.getByRole('button', { name: new RegExp(`^${say('Delete')} “.*–`) }).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Delete'), exact: true })
      .tap();
    await both.first().waitFor({ state: 'hidden' });
    if (cellar.state.links.switches.length || landing(scene).state.links.switches.length)
      throw new Error('The switches still follow each other');
  },

  async 'A door sensor saves its battery while a switch listens to it'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openPage(scene, 'Living room', 'Balcony door');
    await row(page, say('Battery saving')).tap();
    await page.getByRole('switch', { name: say('Battery saving') }).tap();
    await look('who listens to a door sensor');
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('button', { name: /^Landing light/ }).tap();
    await page.getByRole('switch', { name: say('Battery saving'), checked: true }).waitFor();
    await look('battery saving');
    await page.getByRole('button', { name: new RegExp(`^${say('Delete')} “Landing`) }).tap();
    await dialog.getByRole('button', { name: say('Delete'), exact: true }).tap();
    // Nobody else would say that the door is open.
    await page.getByRole('switch', { name: say('Battery saving'), checked: false }).waitFor();
    if (landing(scene).state.links.sensors.length) throw new Error('The switch still listens');
  },

  async 'A scene button switches lamps through their gateway'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await openPage(scene, 'Attic', 'Attic button');
    await row(page, say('Star')).tap();
    await page.getByRole('button', { name: say('Add a device') }).tap();
    const dialog = page.getByRole('dialog');
    await look('switches of a gateway');
    await dialog.getByRole('button', { name: /^Ladder light/ }).tap();
    await page.getByRole('button', { name: say('Switch over') }).tap();
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    await row(page, `${say('Star')} ${say('Pressed once')}`).waitFor();
    await look('linked over a gateway');
    happens(scene, 'Attic button', 'press', STAR);
    await back(scene);
    await lamp(page, 'Ladder light', true).last().waitFor();

    await lamp(page, 'Ladder light').last().click({ delay: 900 });
    await row(page, say('Scene buttons')).tap();
    await page.getByRole('button', { name: `${say('Delete')} “Attic button”` }).tap();
    await dialog.getByRole('button', { name: say('Delete'), exact: true }).tap();
    await page.getByText(say('No scene button drives this channel.')).waitFor();
    const { targets } = named(scene, 'Attic button').state as ButtonState;
    if (Object.values(targets).flat().length) throw new Error('The gateway keeps the link');
  },

  async 'Two switches light the stairs together, and a motion sensor lights the hall'(scene) {
    const { page, say, look } = scene;
    const press = (name: string) => page.getByRole('button', { name: say(name), exact: true });
    const pick = async (...names: string[]) => {
      for (const name of names) {
        await page.getByPlaceholder(say('Search for a device')).last().fill(name);
        await page.getByRole('checkbox', { name }).last().tap();
      }
      await press('Done').last().tap();
    };
    await signIn(page, say);
    await openAutomations(scene);
    await makeLink(scene, 'Devices that work together');
    await page.getByLabel(say('Name'), { exact: true }).fill('Stairs');
    await press('Choose').tap();
    await pick('Landing light', 'Cellar light');
    await look('switches that act as one');
    await press('Save').tap();
    await press('Stairs').waitFor();
    happens(scene, 'Cellar light', 'press', 1);
    await until(() => landing(scene).state.channels[0]?.isOn);

    await makeLink(scene, 'Devices that work together');
    await page.getByLabel(say('Name'), { exact: true }).fill('Hall');
    await row(page, say('What works together?')).tap();
    const dialog = page.getByRole('dialog');
    await look('what can be linked');
    await dialog.getByRole('button', { name: say('A motion sensor lights lamps') }).tap();
    await dialog.waitFor({ state: 'hidden' });
    await press('Choose').first().tap();
    await dialog.getByRole('button', { name: /^Hall motion/ }).tap();
    await dialog.waitFor({ state: 'hidden' });
    await press('Choose').tap();
    await pick('Rafter light', 'Step lights');
    await look('motion link');
    await press('Save').tap();
    await press('Hall').waitFor();
    happens(scene, 'Hall motion', 'measure', { value: 1 });
    const rafter = named(scene, 'Rafter light') as Device<LinkedState>;
    await until(() => rafter.state.channels[0]?.isOn && landing(scene).state.channels[1]?.isOn);

    await press('Stairs').tap();
    await page
      .getByRole('button', { name: /Landing light/ })
      .first()
      .waitFor();
    await look('changed link');
    await press('Delete').first().tap();
    await dialog.getByRole('button', { name: say('Delete'), exact: true }).tap();
    await press('Stairs').waitFor({ state: 'hidden' });
  },

  async 'Lamps obey a wall switch, and a breaker measures with another one'(scene) {
    const { page, say, look } = scene;
    const press = (name: string) => page.getByRole('button', { name: say(name), exact: true });
    const dialog = page.getByRole('dialog');
    await signIn(page, say);
    await holdTile(scene, 'Living room', 'Ceiling spots', true);
    await press('Settings').tap();
    await row(page, say('Link with a wall switch')).tap();
    await press('Choose').tap();
    await dialog.getByRole('button', { name: /^Cellar light/ }).tap();
    await dialog.waitFor({ state: 'hidden' });
    await look('lamps and a switch');
    await press('Save').tap();
    await row(page, `${say('Link with a wall switch')} `).waitFor();
    await look('lamps with a switch');
    happens(scene, 'Cellar light', 'press', 1);
    happens(scene, 'Cellar light', 'press', 1);
    const lamps = named(scene, 'Ceiling spots') as Device<LampState>;
    if (lamps.state.isOn) throw new Error('The lamps stay on');

    await back(scene);
    await back(scene);
    await back(scene);
    await holdTile(scene, 'Garage', 'Roof meter');
    await row(page, say('Balance of two meters')).tap();
    await press('Choose').tap();
    await dialog.getByRole('button', { name: /^Step lights/ }).tap();
    await dialog.waitFor({ state: 'hidden' });
    await press('Save').tap();
    await row(page, `${say('Balance of two meters')} Step lights`).waitFor();
    await look('meter and a switch');
  },

  async 'A radar lights the cellar while somebody is there, without the cloud'(scene) {
    const { page, say, look } = scene;
    const press = (name: string) => page.getByRole('button', { name: say(name), exact: true });
    const dialog = page.getByRole('dialog');
    const take = async (name: string) => {
      await dialog.getByRole('button', { name: new RegExp(`^${name}`) }).tap();
      await dialog.waitFor({ state: 'hidden' });
    };
    await signIn(page, say);
    await openAutomations(scene);
    await makeLink(scene, 'Devices that work together');
    await page.getByLabel(say('Name'), { exact: true }).fill('Basement');
    await row(page, say('What works together?')).tap();
    await take(say('Radars switch lamps, also without internet'));
    await press('Choose').first().tap();
    await take('Study presence');
    await press('Choose').last().tap();
    await take('Cellar light');
    await look('radar link');
    await press('Save').tap();
    await row(page, 'Basement').waitFor();
    await look('radar links');

    const cellar = named(scene, 'Cellar light') as Device<LinkedState>;
    happens(scene, 'Study presence', 'presence', 1);
    await until(() => cellar.state.channels[0]?.isOn);
    await row(page, 'Basement').tap();
    await page.getByText(say('Somebody is there')).last().waitFor();
    await look('link of a radar');
    await press('Delete').last().tap();
    await dialog.getByRole('button', { name: say('Delete'), exact: true }).tap();
    await until(() => !cellar.state.links.radars.length);
    await page.getByText(say('Radars and switches')).waitFor({ state: 'hidden' });
  },

  'A switch behind a gateway is linked with a sensor near it over Bluetooth': {
    phone: {
      geolocation: { latitude: 21.03, longitude: 105.85 },
      permissions: ['geolocation', 'notifications'],
    },
    async run(scene) {
      const { page, say, look } = scene;
      await signIn(page, say);
      await openAutomations(scene);
      await makeLink(scene, 'Sensor drives a switch');
      await choose(scene, say('Choose a switch'), 'Rafter light');
      await page.getByText(NEAR_GATEWAY).waitFor();
      await look('sensors near a gateway switch');
      await page.getByRole('button', { name: say('Link'), exact: true }).tap();
      await page.getByText(say('Links without the internet')).waitFor();
      await row(page, 'Rafter light').waitFor();
      await look('links of gateways');
      const rafter = named(scene, 'Rafter light') as Device<LinkedState>;
      happens(scene, 'Rafter light', 'sense', { id: NEAR_GATEWAY, value: 1 });
      if (!rafter.state.channels[0]?.isOn) throw new Error('The attic stays dark');

      await row(page, 'Rafter light').tap();
      await page.getByRole('switch', { name: say('Follow the sensors') }).tap();
      await page.getByRole('switch', { name: say('Follow the sensors'), checked: false }).waitFor();
      await look('sensors behind a gateway');
      if (rafter.state.links.rules[1]?.isOn) throw new Error('The switch still follows');
      await page.getByRole('button', { name: new RegExp(`^${say('Delete')} “`) }).tap();
      await page
        .getByRole('dialog')
        .getByRole('button', { name: say('Delete'), exact: true })
        .tap();
      await page.getByText(say('No sensor drives this channel.')).waitFor();
      if (rafter.state.links.sensors.length) throw new Error('The switch keeps the sensor');
    },
  },
};
