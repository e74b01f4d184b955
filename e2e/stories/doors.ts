import type { Device } from '../../simulator/devices/device';
import type { DoorState } from '../../simulator/devices/doors';
import { signIn } from '../steps';
import type { Scene, Stories } from '../story';

const doorOf = ({ simulation }: Scene) => {
  const door = [...simulation.world.devices.values()].find(({ model }) => model.kind === 'sdoor5');
  if (!door) throw new Error('There is no roller door');
  return door as Device<DoorState>;
};

export const stories: Stories = {
  async 'A roller door is opened, stopped half-way and locked'(scene) {
    const { page, say, look } = scene;
    const door = doorOf(scene);
    await signIn(page, say);
    await page.getByRole('button', { name: 'Garage door', exact: true }).first().tap();
    await page.getByText(say('Closed')).last().waitFor();
    await page
      .getByRole('button', { name: say('Open'), exact: true })
      .last()
      .tap();
    while (door.state.percent < 40) await page.waitForTimeout(50);
    await page
      .getByRole('button', { name: say('Stop'), exact: true })
      .last()
      .tap();
    await page.waitForFunction(
      (percent) => document.body.textContent.includes(`${percent}%`),
      door.state.percent,
    );
    await look('roller door half open');
    const stopped = door.state.percent;
    await page.getByRole('button', { name: say('Lock'), exact: true }).tap();
    await page.getByRole('button', { name: say('Unlock'), exact: true }).waitFor();
    await page
      .getByRole('button', { name: say('Close'), exact: true })
      .last()
      .tap();
    await page.getByText(say('The door refuses this.')).waitFor();
    await look('locked roller door');
    if (door.state.percent !== stopped) throw new Error('A locked door has moved');
  },
};
