import { rowsOf } from '../../simulator/world';
import type { Change } from '../everyStep';
import { lamp, signIn } from '../steps';

const name = 'Stable camera';
const address = '192.168.1.70';

export const changes: Record<string, Change> = {
  addStreamCamera: {
    steps: ['Device/addDeviceRoot', 'Camera/updateInfo'],
    async prepare({ page, say }) {
      await signIn(page, say);
      await lamp(page, 'Ceiling lamp').waitFor();
      await page.getByRole('button', { name: say('configDevice') }).tap();
      await page
        .getByRole('button', { name: 'Camera RTSP', exact: true })
        .filter({ visible: true })
        .tap();
      await page.getByRole('button', { name: say('next'), exact: true }).tap();
      await page.getByLabel(say('camera.txtNameDevice')).fill(name);
      await page.getByLabel(say('camera.txtDomainCamera'), { exact: true }).fill(address);
      await page.getByLabel(say('camera.txtPasswordCamera'), { exact: true }).fill('hay/4@you');
    },
    act: ({ page, say }) => page.getByRole('button', { name: say('save'), exact: true }).tap(),
    isComplete({ simulation }) {
      const rows = rowsOf(simulation.world.houses).filter((row) => row.name === name);
      const { camera_info } = Object(rows[0]?.more.data_extra);
      return rows.length === 1 && camera_info.domain !== address;
    },
  },
};
