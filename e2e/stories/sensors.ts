import { signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** Opens a room's page, and gives the tile of a device there. */
async function tileIn({ page, say }: Scene, room: string, name: string) {
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  return page.getByRole('button', { name, exact: true }).last();
}

const sensorOf = ({ simulation: { world } }: Scene, kind: string) => {
  const device = [...world.devices.values()].find(({ model }) => model.kind === kind);
  if (!device) throw new Error(`There is no ${kind}`);
  return {
    device,
    measure: (values: object) => device.model.events?.measure?.(device, values),
  };
};

export const stories: Stories = {
  async 'A climate sensor shows its new value on its tile'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    const tile = await tileIn(scene, 'Study', 'Study air');
    await tile.getByText('57%').waitFor();
    sensorOf(scene, 'thswifi').measure({ temp: 31.4, humi: 72 });
    await tile.getByText('31℃').waitFor();
    await tile.getByText('72%').waitFor();
    await look('climate tile');
  },

  async 'A smoke alarm shows at once'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    const tile = await tileIn(scene, 'Kitchen', 'Kitchen smoke');
    await tile.getByText(say('Online')).waitFor();
    sensorOf(scene, 'vornsms').measure({ warning: 1 });
    await tile.getByText(say('Alarm')).waitFor({ timeout: 1000 });
    await look('smoke alarm');
  },
};
