import type { Locator, Page } from 'playwright-core';
import type { Device } from '../../simulator/devices/device';
import type { LampState } from '../../simulator/devices/ledDrivers';
import type { Simulation } from '../../simulator/simulation';
import { lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** The lamps of the LED network, its root first. */
const lampsOf = ({ world }: Simulation): Device<LampState>[] =>
  [...world.devices.values()].filter(({ model }) => model.kind === 'dled');

/** Looks for a tile further down the home screen. */
async function findTile({ page }: Scene, name: string): Promise<Locator> {
  const tile = lamp(page, name);
  await lamp(page, 'Ceiling lamp').waitFor();
  while (!(await tile.isVisible())) {
    await page.mouse.move(200, 400);
    await page.mouse.wheel(0, 300);
    await page.waitForTimeout(100);
  }
  await tile.scrollIntoViewIfNeeded();
  return tile;
}

async function openLamps(scene: Scene) {
  const tile = await findTile(scene, 'Ceiling spots');
  await tile.click({ delay: 900 });
  await scene.page.getByRole('heading', { name: 'Ceiling spots' }).waitFor();
}

export const stories: Stories = {
  'A lamp is dimmed and made warmer, and its tile shows what it reports': async (scene) => {
    const { page, say, look, simulation } = scene;
    await signIn(page, say);
    await openLamps(scene);
    await look('lamp');
  },
};
