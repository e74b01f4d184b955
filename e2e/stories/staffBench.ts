import { signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** Opens a list of the test bench from the menu of the staff. */
async function openList({ page, say, simulation }: Scene, name: string) {
  for (const account of simulation.world.accounts) account.role_id = 1;
  await signIn(page, say);
  await page.getByRole('tab', { name: say('Menu') }).tap();
  await page.getByRole('button', { name: 'Admin' }).tap();
  await page.getByRole('button', { name }).tap();
}

export const stories: Stories = {
  async 'Staff switch the breakers on the test bench that are online'(scene) {
    const { page, look, simulation } = scene;
    await openList(scene, 'Calib ATM');
    const tile = page.getByRole('button', { name: 'Breaker 1' });
    await tile.waitFor();
    const onBench = [...simulation.world.devices.values()].filter(({ topic }) =>
      topic.startsWith('factory/'),
    );
    const breaker = onBench.find(({ model, mood }) => model.kind === 'atmsw2' && mood === 'well');
    if (await page.getByRole('button', { name: 'Breaker 2' }).isVisible())
      throw new Error('A breaker without power is shown');
    await look('breakers on the test bench');
    await tile.tap();
    for (let tries = 0; !breaker?.state.channels[0].isOn; tries++) {
      if (tries > 100) throw new Error('The breaker does not obey');
      await page.waitForTimeout(100);
    }
  },

  async 'Staff hear why a door sensor on the test bench is not ready'(scene) {
    const { page, look } = scene;
    await openList(scene, 'Calib Công tắc');
    const sensor = page.getByRole('button', { name: 'Door sensor' });
    await sensor.waitFor();
    await look('switches on the test bench');
    await sensor.click({ delay: 900 });
    await page.getByText('Lỗi chưa đủ số lần cảm biến đóng mở').waitFor();
  },
};
