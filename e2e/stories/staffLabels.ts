import { qrCode } from '../../simulator/server/qrCode';
import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

export const stories: Stories = {
  async 'The label of a device tells what it is'({ page, say, look, simulation }) {
    const [device] = simulation.world.devices.values();
    if (!device) throw new Error('The house has no device');
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await page.getByRole('button', { name: say('Look up a device by QR code') }).tap();
    await page.getByText(say('Choose a picture of the code')).waitFor();
    const scan = async (text: string) => {
      const { body, type } = await qrCode(text);
      const picture = { name: 'code.png', mimeType: type, buffer: Buffer.from(body) };
      await page.locator('input[type=file]').setInputFiles(picture);
    };
    await scan('nobody');
    await page.getByText(say('Nobody knows this code.')).first().waitFor();
    await scan(device.id);
    await page.getByText(say('Kind of device')).waitFor();
    await page.getByText(device.id).first().waitFor();
    await look('what a label tells');
    await page.getByRole('button', { name: say('Scan another code') }).tap();
    await page.getByText(say('Choose a picture of the code')).waitFor();
  },
};
