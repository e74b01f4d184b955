import type { Stories } from '../story';

export const stories: Stories = {
  async 'The app opens on a phone that was never used'({ page, look }) {
    await page.goto('/');
    await page.locator('#root *').first().waitFor();
    await look('start');
  },
};
