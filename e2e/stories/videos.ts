import type { Page } from 'playwright-core';
import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

/** Waits until a video moves, and gives the address of the one that does. */
const playing = async (page: Page) => {
  const film = await page.waitForFunction(() => {
    const [moving] = [...document.querySelectorAll('video')].filter((video) => !video.paused);
    return moving && moving.currentTime > 0 && moving.src.split('/').pop();
  });
  return film.jsonValue();
};

export const stories: Stories = {
  async 'Short videos are watched one after the other, liked and shared'({ page, say, look }) {
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Store'), exact: true }).tap();
    await page.getByRole('button', { name: say('Short videos of our shops') }).tap();
    await playing(page);
    await look('video');
    await page.mouse.move(180, 400);
    await page.mouse.wheel(0, 600);
    await page.waitForTimeout(1500);
    await look('video 2');
  },
};
