import { rowCalled } from '../../simulator/world';
import type { Change } from '../everyStep';
import { findTile, press, signIn } from '../steps';

export const changes: Record<string, Change> = {
  saveAcState: {
    steps: ['Remote/updateDeviceAC'],
    async prepare({ page, say }) {
      await signIn(page, say);
      await (await findTile(page, 'Air-conditioner')).tap();
    },
    act: (scene) => press(scene, 'key.powerOn'),
    isComplete({ simulation }) {
      const { value } = rowCalled(simulation.world.houses, 'Air-conditioner').more;
      return !!value && JSON.parse(String(value)).power === 1;
    },
  },
};
