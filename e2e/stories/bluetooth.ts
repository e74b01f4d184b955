import type { Device } from '../../simulator/devices/device';
import type { DoorState } from '../../simulator/devices/doors';
import type { Simulation } from '../../simulator/simulation';
import { findTile, lamp, lookAway, scrollHome, signIn, until } from '../steps';
import type { Scene, Stories, Story } from '../story';

const allowed: Story['allowed'] = ['geolocation', 'notifications'];

/** The switch with a clock that is near the phone. */
function findNear({ world: { air, devices } }: Simulation) {
  const near = [...air.peripherals.values()].find(
    ({ device }) => device.model.kind === 'kestiswrtc' && devices.has(device.id),
  );
  if (!near) throw new Error('Nothing is near');
  return near;
}

/** Signs in, and ends when the lamp nearby is linked and its tile in sight. */
async function openHome({ page, say, simulation }: Scene) {
  const near = findNear(simulation);
  await signIn(page, say);
  await lamp(page, 'Ceiling lamp').waitFor();
  const yard = lamp(page, 'Yard lamp');
  await scrollHome(page, yard);
  await until(() => near.heard.some(({ kestiswrtc }) => kestiswrtc === 107));
  return { near, yard };
}

export const stories: Stories = {
  'Without any network the lamp nearby is switched over Bluetooth': {
    allowed,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const { near, yard } = await openHome(scene);
      simulation.broker.close('main', 'second');
      await lamp(page, 'Window lights').getByText(say('offline')).waitFor();
      await look('bluetooth, no broker');
      await yard.tap();
      await lamp(page, 'Yard lamp', true).waitFor();
      await look('bluetooth');
      if (!near.device.state.channels[0].isOn) throw new Error('The lamp itself is off');
    },
  },

  'Without any network the garage door nearby is opened from the home screen': {
    allowed,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const garage = [...simulation.world.air.peripherals.values()].find(
        ({ device }) => device.model.kind === 'sdoor5',
      );
      if (!garage) throw new Error('No door is near');
      await signIn(page, say);
      await lamp(page, 'Ceiling lamp', false).waitFor();
      simulation.broker.close('main', 'second');
      const open = page
        .getByRole('button', { name: `Garage door: ${say('entrance.open')}` })
        .first();
      await findTile(page, 'Garage door');
      await open.waitFor({ timeout: 20_000 });
      await look('door nearby, no broker');
      if (garage.phone)
        throw new Error(`Linked before anybody wants it: ${JSON.stringify(garage.heard)}`);
      await open.tap();
      await until(() => (garage.device as Device<DoorState>).state.percent > 0);

      await (await findTile(page, 'Garage door')).tap();
      const settings = page.getByRole('button', { name: say('key.settings'), exact: true });
      await settings.waitFor();
      await until(() => garage.phone);
      await look('door linked, no broker');
      await settings.tap();
      await settings.waitFor({ state: 'hidden' });
      await page.waitForTimeout(1500);
      await look('settings of a door linked, no broker');
      if (!garage.phone) throw new Error('The settings of the door have ended its link');

      garage.isNear = false;
      garage.leave();
      await page
        .getByRole('button', { name: say('back'), exact: true })
        .last()
        .tap();
      await page.getByText(say('entrance.notNear')).waitFor();
      await look('door lost, no broker');
    },
  },

  'The lamp nearby is linked again when it was away, the app was, or Bluetooth': {
    allowed,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const { near, yard } = await openHome(scene);
      const isLinked = () => near.phone !== undefined;
      simulation.broker.close('main', 'second');

      near.isNear = false;
      near.leave();
      await yard.getByText(say('offline')).waitFor();
      await look('bluetooth, lost');
      near.isNear = true;
      await until(isLinked);

      await lookAway(page, true);
      await until(() => !isLinked());
      await lookAway(page, false);
      await until(isLinked);

      simulation.world.air.turn(false);
      await yard.getByText(say('offline')).waitFor();
      simulation.world.air.turn(true);
      await until(isLinked);

      await yard.getByText(say('offline')).waitFor({ state: 'hidden' });
      await yard.tap();
      await lamp(page, 'Yard lamp', true).waitFor();
      if (!near.device.state.channels[0].isOn) throw new Error('The lamp itself is off');
    },
  },
};
