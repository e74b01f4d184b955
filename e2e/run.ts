// Plays the stories in a browser: node --import tsx e2e/run.ts [words of the stories to play]
import { mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { Simulation } from '../simulator/simulation';
import { openBrowser, openPhone } from './browser';
import type { Stories, Story } from './story';

const WORKERS = 4;
/** ms for one story */
const PATIENCE = 60_000;

const shots = join(import.meta.dirname, '..', 'shots');
mkdirSync(shots, { recursive: true });

async function readStories(): Promise<[string, Story][]> {
  const folder = join(import.meta.dirname, 'stories');
  const files = readdirSync(folder).filter((name) => name.endsWith('.ts'));
  const all = await Promise.all(
    files.map(async (name) => (await import(join(folder, name))).stories as Stories),
  );
  return all
    .flatMap((stories) => Object.entries(stories))
    .map(([title, story]) => [title, typeof story === 'function' ? { run: story } : story]);
}

async function play(title: string, story: Story, browser: Browser, simulation: Simulation) {
  simulation.play(story.scenario ?? 'demo');
  const phone = await openPhone(browser, { baseURL: simulation.address, ...story.phone });
  const page = await phone.newPage();
  const look = async (name: string) =>
    void (await page.screenshot({ path: join(shots, `${name}.png`) }));
  let timer: NodeJS.Timeout | undefined;
  try {
    await new Promise<void>((done, fail) => {
      timer = setTimeout(() => fail(new Error('The story takes too long')), PATIENCE);
      page.on('pageerror', fail);
      story.run({ page, simulation, look }).then(done, fail);
    });
  } catch (error) {
    await look(`failed ${title}`).catch(() => {});
    throw error;
  } finally {
    clearTimeout(timer);
    await phone.close();
  }
}

const words = process.argv.slice(2).join(' ').toLowerCase();
const waiting = (await readStories()).filter(([title]) => title.toLowerCase().includes(words));
const browser = await openBrowser();
let passed = 0;
let failed = 0;

async function work(number: number) {
  const simulation = await Simulation.startAnywhere(100 + number);
  for (let next = waiting.shift(); next; next = waiting.shift()) {
    const [title, story] = next;
    const startedAt = Date.now();
    try {
      await play(title, story, browser, simulation);
      passed++;
      console.log(`ok      ${title} (${((Date.now() - startedAt) / 1000).toFixed(1)} s)`);
    } catch (error) {
      failed++;
      console.log(`FAILED  ${title}\n${(error as Error).stack || error}\n`);
    }
  }
  await simulation.stop();
}

await Promise.all(Array.from({ length: Math.min(WORKERS, waiting.length) }, (_, i) => work(i)));
await browser.close();
console.log(`${passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);
