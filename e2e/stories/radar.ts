import type { Device } from '../../simulator/devices/device';
import { lamp, setTime, signIn, until } from '../steps';
import type { Scene, Stories } from '../story';

const deviceOf = ({ simulation }: Scene, kind: string): Device => {
  const device = [...simulation.world.devices.values()].find(({ model }) => model.kind === kind);
  if (!device) throw new Error(`There is no ${kind}`);
  return device;
};
const button = ({ page, say }: Scene, name: string) =>
  page.getByRole('button', { name: say(name), exact: true }).last();

/** A row of a page, which also says how it is. */
const row = ({ page, say }: Scene, name: string) =>
  page.getByRole('button', { name: say(name) }).last();

/** Opens a room's page, and gives the tile of a device there. */
async function tileIn({ page, say }: Scene, room: string, name: string) {
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  return page.getByRole('button', { name, exact: true }).last();
}

export const stories: Stories = {
  async 'A radar learns the empty room, sees who comes, and takes its settings'(scene) {
    const { page, say, look } = scene;
    const radar = deviceOf(scene, 'rada');
    await signIn(page, say);
    const tile = await tileIn(scene, 'Study', 'Study presence');
    await tile.getByText(say('Not measured yet')).waitFor();
    await look('new radar');
    await tile.tap();
    await row(scene, 'Measure the empty room').tap();
    await page.getByRole('heading', { name: say('Please leave the room') }).waitFor();
    await look('leave the room');
    await button(scene, 'Start').tap();
    await page.getByRole('heading', { name: say('Measuring...') }).waitFor();
    await look('measuring the room');
    await page.getByRole('heading', { name: say('The room has been measured') }).waitFor();
    await look('room measured');
    await button(scene, 'Done').tap();
    await until(() => !radar.state.isWatched);

    radar.model.events?.presence?.(radar, 1);
    await page.getByText(say('Somebody is there')).last().waitFor();
    await look('radar');
    await row(scene, 'Sensitivity').tap();
    await page.getByRole('button', { name: say('Very sensitive'), exact: true }).tap();
    await row(scene, 'Sensitivity').getByText(say('Very sensitive')).waitFor();
    await row(scene, 'Range').tap();
    const near = page.getByRole('radio', { name: say('Near'), exact: true });
    await near.tap({ trial: true });
    await look('range of a radar');
    await near.tap();
    await row(scene, 'Range').getByText(say('Near')).waitFor();
    const delay = row(scene, 'Delay of the sensor');
    await delay.tap();
    await page.getByRole('button', { name: `${say('Choose a time')}: ${say('more')}` }).tap();
    await button(scene, 'Save').tap();
    await delay.getByText(say('%{count} s').replace('%{count}', '35')).waitFor();
    const { sensitivity, range, defer } = radar.state;
    if (sensitivity !== 1 || range !== 4 || defer !== 35) throw new Error('It has other settings');

    await row(scene, 'What the sensor measures').tap();
    await button(scene, 'Watch').tap();
    await button(scene, 'Stop watching').waitFor();
    await page.waitForTimeout(1200);
    await look('levels of a radar');
    await button(scene, 'Back').tap();
    await button(scene, 'Back').tap();
    await tile.getByText(say('Somebody is there')).waitFor();
    radar.model.events?.presence?.(radar, 0);
    await tile.getByText(say('Nobody is there')).waitFor();
  },

  async 'Three presses switch the bathroom fan on, off and on, and a mode dries the room'(scene) {
    const { page, say, look } = scene;
    const heater = deviceOf(scene, 'radawc');
    await signIn(page, say);
    const tile = await tileIn(scene, 'Bathroom', 'Bathroom heater');
    await tile.getByText(say('Off')).waitFor();
    await tile.tap();
    const key = (name: string, pressed: boolean) =>
      page.getByRole('button', { name: say(name), exact: true, pressed });
    await look('bathroom');
    await key('Exhaust fan', false).tap();
    await key('Exhaust fan', true).tap();
    await key('Exhaust fan', false).tap();
    await key('Exhaust fan', true).waitFor();
    if (!heater.state.isOn[0]) throw new Error('The fan itself stands still');

    await key('Heater 2', false).tap();
    await key('Warm air fan', true).waitFor();
    await key('Lamp', false).tap();
    await key('Lamp', true).waitFor();
    await look('bathroom, warm');
    await key('Warm air fan', true).tap();
    await page.getByText(say('The warm air fan has to run while the heater is on.')).waitFor();
    await key('Heater 2', true).tap();
    await key('Heater 2', false).waitFor();
    await page.getByText(say('The warm air fan stops in %{time}').split('%')[0] ?? '').waitFor();
    await look('bathroom, cooling');
    await button(scene, 'Dry').tap();
    await key('Heater 1', true).waitFor();
    await button(scene, 'All off').tap();
    await key('Heater 1', false).waitFor();
    await button(scene, 'Back').tap();
    await tile.getByText(say('Warm air fan')).waitFor();
  },

  async 'The bathroom warms up by itself for whoever comes, and obeys a new remote'(scene) {
    const { page, say, look } = scene;
    const heater = deviceOf(scene, 'radawc');
    await signIn(page, say);
    await (await tileIn(scene, 'Bathroom', 'Bathroom heater')).tap();
    await button(scene, 'Settings of the bathroom').tap();
    const link = row(scene, 'By itself, when somebody is there');
    await link.getByText(say('Not linked')).waitFor();
    await look('settings of the bathroom');
    await link.tap();
    await page.getByRole('radio', { name: 'Bathroom presence' }).tap();
    await look('radars for the bathroom');
    await button(scene, 'Follow this sensor').tap();

    /** The upper half is for whoever comes. */
    const coming = (name: string) => page.getByRole('button', { name: say(name) }).first();
    await page.getByRole('tab', { name: say('Winter') }).tap();
    await coming('Only at a temperature').waitFor();
    await coming('Heater').tap();
    await button(scene, 'Heater 2').tap();
    await coming('Warm air fan').getByText(say('On')).waitFor();
    await coming('Only at a temperature').tap();
    await page.getByRole('tab', { name: say('Below') }).tap();
    await page.getByRole('textbox', { name: '°C' }).fill('2.5');
    await button(scene, 'Save').tap();
    await page.getByText(say('Please enter a whole number.')).waitFor();
    await page.getByRole('textbox', { name: '°C' }).fill('22');
    await look('temperature of the bathroom');
    await button(scene, 'Save').tap();
    await coming('Only at a temperature')
      .getByText(`${say('Below')} 22°C`)
      .waitFor();
    await coming('Heater').tap({ trial: true });
    await look('bathroom by itself');
    await button(scene, 'Save for the winter').tap();
    await until(() => heater.state.present[0].rd_action[3] === 13);
    heater.model.events?.presence?.(heater, 1);
    await until(() => heater.state.isOn[4]);

    await button(scene, 'Begin of the seasons').tap();
    await button(scene, 'Cancel').tap({ trial: true });
    await look('seasons of the bathroom');
    await button(scene, 'Cancel').tap();
    await button(scene, 'Back').tap();
    await row(scene, 'Remotes').tap();
    await button(scene, 'Add a remote').tap();
    await page.getByRole('heading', { name: say('Add a remote') }).tap({ trial: true });
    await look('new remote of the bathroom');
    await page.getByText('C4:4F:33:21:0B:02').tap();
    await page.getByRole('textbox', { name: say('Name') }).fill('Beside the tub');
    await button(scene, 'Save').tap();
    await page.getByText('Beside the tub').waitFor();
    await look('remotes of the bathroom');
  },

  async 'A bathroom switch follows a radar, and heats water by the clock'(scene) {
    const { page, say, look } = scene;
    const wall = deviceOf(scene, 'wallswwc');
    await signIn(page, say);
    await tileIn(scene, 'Bathroom', 'Bathroom heater');
    await lamp(page, 'Washbasin lamp').last().click({ delay: 900 });
    const mode = row(scene, 'Bathroom mode');
    await mode.getByText(say('Not linked')).waitFor();
    await mode.tap();
    await page.getByRole('radio', { name: 'Bathroom presence' }).tap();
    await button(scene, 'Next').tap();
    await button(scene, 'Add a time').tap();
    await setTime(page, say, '05', '30');
    await look('times of the water heater');
    await button(scene, 'Done').tap();
    const follows = page.getByRole('switch', { name: 'Bathroom presence' });
    await follows.waitFor();
    await page.getByRole('switch', { name: '05:30' }).waitFor();
    await look('bathroom switch that follows a radar');
    await follows.tap();
    await until(() => wall.state.en === 0);
    await button(scene, 'Delete the link').tap();
    await button(scene, 'Delete the times too').tap();
    await mode.getByText(say('Not linked')).waitFor();
    if (wall.state.radar) throw new Error('The switch itself is still linked');
  },
};
