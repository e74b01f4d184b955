import type { Page } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Say, Stories } from '../story';

/** Signs in, goes to a room and rests a finger on a device's tile until its page opens. */
async function openInfo(page: Page, say: Say, room: string, name: string) {
  await signIn(page, say);
  await page.getByRole('tab', { name: say('room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  await lamp(page, name).last().click({ delay: 900 });
  await page.getByRole('heading', { name: say('detailDevice') }).waitFor();
}

export const stories: Stories = {
  async 'A device gets another name, another icon and another room'({
    page,
    simulation,
    look,
    say,
  }) {
    await openInfo(page, say, 'Study', 'Desk lamp');
    await look('device page');
    await page.getByRole('button', { name: say('renameDevice') }).tap();
    await page.getByRole('textbox', { name: say('deviceName') }).fill('Reading lamp');
    await look('rename device');
    const { api } = simulation.world;
    Object.assign(api, { main: 'badGateway', backup: 'badGateway' });
    const save = page.getByRole('button', { name: say('save'), exact: true });
    await save.tap();
    await page.getByText(say('error_load_data')).first().waitFor();
    Object.assign(api, { main: 'well', backup: 'well' });
    // The name still stands there.
    await save.tap();
    await page.getByRole('heading', { name: 'Reading lamp' }).waitFor();

    await page.getByRole('button', { name: say('infoDevice.changeIcon') }).tap();
    await look('choose icon');
    await page.getByRole('radio').nth(3).tap();

    await page.getByRole('button', { name: `${say('room')} Study` }).tap();
    await page.getByRole('radio', { name: 'Garden' }).tap();
    await page.getByRole('button', { name: `${say('room')} Garden` }).waitFor();
    await look('moved device');
  },

  async 'A removed device is reset, and its tiles are gone'({ page, simulation, look, say }) {
    await openInfo(page, say, 'Attic', 'Beam lights');
    const remove = async () => {
      await page.getByRole('button', { name: say('deleteDevice') }).tap();
      await page.getByRole('button', { name: say('delete'), exact: true }).tap();
      await page.getByRole('heading', { name: say('detailDevice') }).waitFor({ state: 'hidden' });
    };
    await look('device behind a gateway');
    await page.getByRole('button', { name: say('deleteDevice') }).tap();
    // Both are lamps of one switch: who deletes one is told that the other goes too.
    await page.getByText('Beam lights, Window lights').waitFor();
    await page.getByRole('button', { name: say('cancel'), exact: true }).tap();
    await remove();
    for (const name of ['Beam lights', 'Window lights'])
      await lamp(page, name).waitFor({ state: 'hidden' });

    await page.getByRole('button', { name: say('back') }).tap();
    await page.getByRole('button', { name: 'Study, ' }).tap();
    await lamp(page, 'Desk lamp').last().click({ delay: 900 });
    await remove();
    await lamp(page, 'Desk lamp').waitFor({ state: 'hidden' });
    const heard = [...simulation.world.devices.values()].flatMap(({ received }) => received);
    if (!heard.some(({ swmini }) => swmini === 123)) throw new Error('The switch keeps its user');
  },

  async 'Devices of every sort have a page of their own'({ page, look, say }) {
    await signIn(page, say);
    await page.getByRole('tab', { name: say('room') }).tap();
    const devices = [
      ['Attic', 'Gateway'],
      ['Garage', 'Yard lamp'],
      ['Garage', 'Main breaker'],
      ['Garden', 'Garden door'],
      ['Bedroom', 'Sheer curtain'],
      ['Stairs', 'Sensor below'],
    ] as const;
    for (const [room, name] of devices) {
      await page.getByRole('button', { name: `${room}, ` }).tap();
      await page
        .getByText(name, { exact: true })
        .filter({ visible: true })
        .last()
        .click({ delay: 900 });
      await page.getByRole('heading', { name: say('detailDevice') }).waitFor();
      await page.getByRole('heading', { name, exact: true }).last().waitFor();
      await look(`page of ${name}`);
      if (name === 'Garden door') {
        await page.getByRole('button', { name: say('doorHistory') }).tap();
        // The server tells it, in two languages.
        await page
          .getByText(/^(Online|Trực tuyến)$/)
          .last()
          .waitFor();
        await look('history');
        await page
          .getByRole('button', { name: say('back'), exact: true })
          .last()
          .tap();
      }
      for (let screen = 0; screen < 2; screen++)
        await page
          .getByRole('button', { name: say('back'), exact: true })
          .last()
          .tap();
    }
  },
};
