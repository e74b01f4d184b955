import type { Device } from '../../simulator/devices/device';
import type { IrHubState } from '../../simulator/devices/irHub';
import { signIn } from '../steps';
import type { Scene, Stories } from '../story';

const hubOf = ({ simulation }: Scene) => {
  const hub = [...simulation.world.devices.values()].find(({ model }) => model.kind === 'irwifi2');
  if (!hub) throw new Error('There is no infrared hub');
  return hub as Device<IrHubState>;
};

export const stories: Stories = {
  async 'An air-conditioner is switched on from its tile, and several taps set its temperature at once'(
    scene,
  ) {
    const { page, say, look } = scene;
    const hub = hubOf(scene);
    const air = () => hub.state.airs.find(({ brand }) => brand === 12);
    await signIn(page, say);
    const power = page.getByRole('switch', { name: /^Air-conditioner/ }).first();
    await power.scrollIntoViewIfNeeded();
    await power.tap();
    await page.getByText('25°C').first().waitFor();
    await look('tile of an air-conditioner');
    while (air()?.power !== 1 || air()?.temp !== 25) await page.waitForTimeout(50);

    await page.getByRole('button', { name: 'Air-conditioner' }).first().tap();
    const warmer = page.getByRole('button', { name: say('Warmer') });
    await warmer.tap();
    await warmer.tap();
    await warmer.tap();
    await page.getByText('28°C').last().waitFor();
    await page.getByRole('button', { name: new RegExp(`^${say('Mode')}`) }).tap();
    await look('choose a mode');
    await page.getByText(say('Dry')).tap();
    await look('air-conditioner');
    while (air()?.mode !== 2) await page.waitForTimeout(50);
    const temps = hub.received.filter((frame) => frame.type === 1).map(({ temp }) => temp);
    if (`${temps}` !== '25,28') throw new Error(`It was told ${temps}`);

    // Somebody takes the old remote.
    hub.model.events?.remote?.(hub, { brand: 12, power: 1, temp: 19, mode: 1, fan: 0 });
    await page.getByText('19°C').last().waitFor();
  },

  async 'The hub recognises an air-conditioner by its own remote, and a new remote is made'(scene) {
    const { page, say, look } = scene;
    const hub = hubOf(scene);
    await signIn(page, say);
    await page.getByRole('button', { name: 'Infrared hub' }).first().tap();
    await page.getByRole('button', { name: say('Add a remote') }).tap();
    await page.getByText(say('Air-conditioner, by its own remote')).tap();
    await page.getByText(say('Point the old remote at the hub and press its power key.')).waitFor();
    await look('find an air-conditioner');
    while (!hub.state.isListening) await page.waitForTimeout(50);
    hub.model.events?.remote?.(hub, { brand: 14, power: 1, temp: 20, mode: 1, fan: 0 });
    await page.getByText('Kumo').waitFor();
    await page.getByRole('button', { name: say('Try it') }).tap();
    await page.getByRole('switch', { name: say('On and off') }).tap();
    await page.getByText(say('Off')).last().waitFor();
    await look('try an air-conditioner');
    await page.getByRole('button', { name: say('It works, add the remote') }).tap();
    await page.getByRole('button', { name: /KUMO/ }).first().waitFor();
    await look('infrared hub');
  },
};
