import { isPlatformLock, type PlatformLock } from '../../simulator/devices/platformLocks';
import { findTile, lamp, signIn } from '../steps';
import type { Scene, Stories, Story } from '../story';

const phone: Story['phone'] = {
  geolocation: { latitude: 21.03, longitude: 105.85 },
  permissions: ['geolocation', 'notifications'],
};

function studyLock({ simulation }: Scene): PlatformLock {
  const lock = [...simulation.world.devices.values()]
    .filter(isPlatformLock)
    .find(({ state }) => !state.isNew);
  if (!lock) throw new Error('There is no such lock');
  return lock;
}

const buttonOf = ({ page, say }: Scene, text: string, name = '') =>
  page.getByRole('button', { name: say(text).replace('%{name}', name), exact: true });
const textOf = ({ page, say }: Scene, text: string) =>
  page.getByText(say(text), { exact: true }).filter({ visible: true }).first();

/** Opens one of the rows of the lock's own page. */
async function openRow(scene: Scene, row: string) {
  const { page, say } = scene;
  await signIn(page, say);
  await (await findTile(page, 'Study door')).tap();
  await buttonOf(scene, 'Settings').tap();
  await textOf(scene, row).scrollIntoViewIfNeeded();
  await scene.look('platform lock settings');
  await textOf(scene, row).tap();
}

export const stories: Stories = {
  'The cleaner gets a code for Tuesdays, until it is taken back': {
    phone,
    async run(scene) {
      const { page, say, look } = scene;
      const { state } = studyLock(scene);
      await openRow(scene, 'Passwords');
      await buttonOf(scene, 'Add').tap();
      await textOf(scene, 'On certain days').tap();
      await page.getByLabel(say('Whom is it for?')).fill('Cleaner');
      await buttonOf(scene, 'Add').tap();
      await textOf(scene, 'The end must be after the start.').waitFor();
      await page
        .getByRole('button', { name: new RegExp(`^${say('To')}`) })
        .last()
        .tap();
      await look('platform lock hour');
      await page
        .getByRole('button', { name: new RegExp(say('Choose the hour')) })
        .first()
        .tap();
      await buttonOf(scene, 'Save').tap();
      await page.getByRole('radio', { name: say('Tuesdays') }).tap();
      await look('platform lock cyclic code');
      await buttonOf(scene, 'Add').tap();
      await look('platform lock new code');
      await buttonOf(scene, 'Done').tap();
      await page.getByText(say('Tuesdays')).waitFor();
      await look('platform lock codes');
      const [code = ''] = Object.keys(state.passcodes);
      if (state.passcodes[code]?.cyclic?.[0]?.weekDay !== 2) throw new Error('Not on Tuesdays');

      await buttonOf(scene, 'Cleaner').tap();
      await page.getByText(code).waitFor();
      await look('platform lock code');
      await buttonOf(scene, 'Delete').tap();
      await buttonOf(scene, 'Delete').last().tap();
      await textOf(scene, 'Nobody has a password yet. Add one with the plus sign.').waitFor();
      if (code in state.passcodes) throw new Error('The lock still takes it');
    },
  },

  'A finger stays in the list as long as it opens the lock': {
    phone,
    async run(scene) {
      const { page, say, look } = scene;
      const lock = studyLock(scene);
      const { state } = lock;
      const remove = async () => {
        await buttonOf(scene, 'Delete').tap();
        await buttonOf(scene, 'Delete').last().tap();
      };
      await openRow(scene, 'Fingerprints');
      await buttonOf(scene, 'Add').tap();
      await textOf(scene, 'No time limit').tap();
      await page.getByLabel(say('Whom is it for?')).fill('Grandma');
      await buttonOf(scene, 'Add').tap();
      await look('platform lock learns');
      await buttonOf(scene, 'Grandma').waitFor();
      await look('platform lock fingers');

      lock.mood = 'silent';
      await buttonOf(scene, 'Grandma').tap();
      await remove();
      await page.getByText('The lock is out of range').waitFor();
      await look('platform lock refuses');
      await buttonOf(scene, 'Back').tap();
      await buttonOf(scene, 'Grandma').waitFor();

      lock.mood = 'well';
      await buttonOf(scene, 'Grandma').tap();
      await remove();
      await textOf(scene, 'There are no fingerprints yet. Add one with the plus sign.').waitFor();
      if (Object.keys(state.fingerprints).length > 0) throw new Error('It still opens the lock');
    },
  },

  'A lock becomes quiet, locks by itself, and tells who came': {
    phone,
    async run(scene) {
      const { page, say, look } = scene;
      const lock = studyLock(scene);
      const { state } = lock;
      state.passcodes['2468'] = { start: 0, end: 0 };
      lock.model.events?.typeCode?.(lock, '2468');
      lock.model.events?.typeCode?.(lock, '1111');
      await openRow(scene, 'Who came when');
      await page.getByText(say('With a passcode')).first().waitFor();
      await look('platform lock history');
      await buttonOf(scene, 'Back').tap();

      await textOf(scene, 'Medium').scrollIntoViewIfNeeded();
      await look('platform lock behaviour');
      await textOf(scene, 'Volume').tap();
      await textOf(scene, 'Very low').tap();
      await textOf(scene, 'Lock by itself').tap();
      await page
        .getByRole('button', { name: new RegExp(`^${say('Second')}`) })
        .first()
        .tap();
      await look('platform lock by itself');
      await buttonOf(scene, 'Save').tap();
      await buttonOf(scene, 'Save').waitFor({ state: 'detached' });
      if (state.volume !== 1 || state.autoLock.current !== 10) throw new Error('It was not told');
    },
  },

  'A new lock that could not be saved is still there, and joins the Wi-Fi': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const { world } = simulation;
      const lock = [...world.devices.values()]
        .filter(isPlatformLock)
        .find((one) => one.state.isNew);
      await signIn(page, say);
      await lamp(page, 'Ceiling lamp').waitFor();
      await page.getByRole('button', { name: say('Add a device') }).tap();
      await buttonOf(scene, 'RIVOLock').tap();
      await look('platform lock guide');
      await buttonOf(scene, 'Next').tap();
      await page.getByText(/^RIVO_/).waitFor();
      await look('platform locks found');

      Object.assign(world.api, { main: 'badGateway', backup: 'badGateway' });
      await page.getByText(/^RIVO_/).tap();
      await buttonOf(scene, 'Try again').waitFor();
      await look('platform lock not saved');
      await buttonOf(scene, 'Back').tap();
      Object.assign(world.api, { main: 'well', backup: 'well' });

      await buttonOf(scene, 'RIVOLock').tap();
      await buttonOf(scene, 'Next').tap();
      await page.getByText(say('Set up, but not in your house yet. Tap it to go on.')).waitFor();
      await look('platform lock to go on with');
      await page.getByText(/^RIVO_/).tap();
      await buttonOf(scene, 'Save').tap();
      await page.getByText('Lan home').tap();
      await page.getByLabel(say('Password of the Wi-Fi')).last().fill('sunflower');
      await look('platform lock Wi-Fi');
      await buttonOf(scene, 'Done').tap();
      await page
        .getByText(say('The lock is connected to “%{name}”.').replace('%{name}', 'Lan home'))
        .waitFor();
      await look('platform lock in the Wi-Fi');
      await buttonOf(scene, 'Done').tap();
      await lamp(page, 'Ceiling lamp').waitFor();
      if (!lock?.state.server) throw new Error('The cloud cannot reach the lock');
    },
  },

  'A lock that saves power is opened at the door only': {
    phone,
    async run(scene) {
      const { page, say, look } = scene;
      const { state } = studyLock(scene);
      await openRow(scene, 'Power saving');
      await page.getByText(say('Now: %{state}').replace('%{state}', say('Off'))).waitFor();
      await buttonOf(scene, 'On').tap();
      await buttonOf(scene, 'Off').waitFor();
      await look('platform lock saves power');
      if (!state.switches.powerSaving) throw new Error('The lock was not told');
      await buttonOf(scene, 'Back').tap();

      await textOf(scene, 'Unlock from afar').tap();
      await buttonOf(scene, 'Confirm').tap();
      await textOf(scene, 'The lock saves power and cannot be reached from afar.').waitFor();
      if (state.isOpen) throw new Error('It has opened');

      await textOf(scene, 'Keep open').tap();
      await page.getByRole('switch', { name: say('Keep open') }).tap();
      await buttonOf(scene, 'Save').tap();
      await textOf(scene, 'Your settings are saved.').waitFor();
      await look('platform lock stays open');
      if (state.passage[0]?.weekDays.length !== 7) throw new Error('It does not stay open');
    },
  },
};
