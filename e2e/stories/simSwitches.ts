import type { Device } from '../../simulator/devices/device';
import type { SimState } from '../../simulator/devices/simSwitch';
import { findTile, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** Opens the page of the pump, which runs where there is no Wi-Fi. */
async function openPump({ page, say, simulation }: Scene) {
  await signIn(page, say);
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: 'Orchard, ' }).tap();
  const tile = page.getByText('Well pump', { exact: true }).last();
  await tile.click({ delay: 900 });
  const pump = [...simulation.world.devices.values()].find(
    ({ model, topic }) => model.kind === 'swsim' && topic,
  );
  if (!pump) throw new Error('There is no pump');
  return pump as Device<SimState>;
}

export const stories: Stories = {
  async 'A SIM switch tells its balance and its number, and obeys one more phone'(scene) {
    const { page, say, look } = scene;
    const press = (name: string) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    const pump = await openPump(scene);
    await page.getByText('45.000 VNĐ - 08:30 01/05/2026').waitFor();
    await page.getByText('21 - LTE - Viettel').scrollIntoViewIfNeeded();
    await look('SIM card of a switch');
    await page.getByText(say('Balance and number')).tap();
    await page.getByText('TB 0961234567', { exact: false }).waitFor();
    await look('balance of a SIM card');
    await press('Done');
    await page.getByText('0961234567', { exact: true }).waitFor();

    await page.getByText(say('Phones that may command it by SMS')).tap();
    await page.getByText('0912345678').waitFor();
    await press('Allow a phone');
    const field = page.getByLabel(say('Phone number'), { exact: true }).last();
    await field.fill('12');
    await press('Add');
    await page.getByText(say('Please check the phone number.')).waitFor();
    await field.fill('0987654321');
    await press('Add');
    await page.getByText('0987654321').waitFor();
    await look('phones that command a switch');
    if (!pump.state.phones.includes('0987654321')) throw new Error('The pump does not know her');
  },

  async 'A SIM switch is commanded by SMS, sends one, and follows a float at its input'(scene) {
    const { page, say, look } = scene;
    const press = (name: string) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    const pump = await openPump(scene);
    await page.getByText(say('Number of the SIM card')).tap();
    await page.getByLabel(say('Phone number'), { exact: true }).last().fill('0961234567');
    await press('Save');
    await page.getByText(say('The device knows its number now.')).waitFor();

    await page.getByText(say('Input'), { exact: true }).tap();
    await press('A state, as of a float');
    await page.getByText(say('When it begins'), { exact: true }).last().tap();
    await look('input of a SIM switch');
    await press('On');
    await press('Save');
    await page.getByText(`${say('When it begins')}: ${say('On')}`, { exact: false }).waitFor();
    if (pump.state.input.raise !== 1) throw new Error('The pump does not follow the float');

    await page.getByText(say('Send an SMS from the device')).tap();
    await page.getByLabel(say('To'), { exact: true }).fill('0987654321');
    await page.getByLabel(say('Message'), { exact: true }).fill('The well is empty');
    await look('SMS from a switch');
    await press('Send');
    await page.getByText(say('The message has been sent.')).waitFor();
    if (pump.state.sent[0]?.sms !== 'The well is empty') throw new Error('It was not sent');

    await page.getByText(say('Command it by SMS'), { exact: true }).tap();
    // The phone's messages open beside the app.
    await page.evaluate(() => {
      window.open = (address) => {
        document.title = String(address);
        return null;
      };
    });
    await press('On');
    await look('control by SMS');
    await page.waitForFunction(
      (address) => document.title === address,
      `sms:0961234567?body=${encodeURIComponent('00 1;Well pump, Bat;')}`,
    );
  },

  async 'A gate with a SIM card tells what is left on it'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await (await findTile(page, 'Field gate')).tap();
    const press = (name: string) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    await press('Settings');
    await page.getByText('18 - LTE - Viettel').waitFor();
    await page.getByText(say('Balance and number')).tap();
    await page.getByText('12.000d', { exact: false }).waitFor();
    await look('balance of a gate');
  },
};
