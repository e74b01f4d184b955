// Plays the stories in a browser: node --import tsx e2e/run.ts [words of the stories to play]
// --looks plays them in both themes and at two widths, --language in another language than English.
import { mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Browser } from 'playwright-core';
import { Simulation } from '../simulator/simulation';
import { buildWeb } from '../tools/build.mjs';
import { openBrowser, openPhone } from './browser';
import { allLooks, type Look, nameOfLook, setTheme, speak, usualLook } from './look';
import type { Stories, Story } from './story';

const WORKERS = 4;
/** ms for one story */
const PATIENCE = 60_000;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { looks: { type: 'boolean' }, language: { type: 'string', default: 'en' } },
});
const language = values.language as Look['language'];
const isUsual = !values.looks && language === 'en';
const looks = isUsual ? [usualLook] : allLooks(language).slice(0, values.looks ? undefined : 1);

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

interface Task {
  title: string;
  story: Story;
  look: Look;
}

async function play({ title, story, look }: Task, browser: Browser, simulation: Simulation) {
  simulation.play(story.scenario ?? 'demo');
  const phone = await openPhone(browser, {
    baseURL: simulation.address,
    viewport: { width: look.width, height: 844 },
    locale: look.language,
    ...story.phone,
  });
  const page = await phone.newPage();
  const takePicture = async (name: string) =>
    void (await page.screenshot({ path: join(shots, `${name}${nameOfLook(look)}.png`) }));
  let timer: NodeJS.Timeout | undefined;
  try {
    if (look.theme === 'dark') await setTheme(page, look.theme);
    const say = await speak(look.language);
    await new Promise<void>((done, fail) => {
      timer = setTimeout(() => fail(new Error('The story takes too long')), PATIENCE);
      page.on('pageerror', fail);
      story.run({ page, simulation, say, look: takePicture }).then(done, fail);
    });
    const [fault] = simulation.world.faults;
    if (fault) throw new Error(`The server could not read a request: ${fault}`);
  } catch (error) {
    await takePicture(`failed ${title}`).catch(() => {});
    throw error;
  } finally {
    clearTimeout(timer);
    await phone.close();
  }
}

// A story that has failed may still wait for more, which does not come either. The others go on.
process.on('unhandledRejection', (reason) => console.log(`Unheard: ${reason}`.split('\n')[0]));

const words = positionals.join(' ').toLowerCase();
const tasks: Task[] = (await readStories())
  .filter(([title]) => title.toLowerCase().includes(words))
  .flatMap(([title, story]) => looks.map((look) => ({ title, story, look })));
if (tasks.length === 0) {
  console.error(`No story has "${words}" in its title`);
  process.exit(1);
}
const build = await buildWeb();
if (build.code !== 0) {
  console.error(build.output);
  process.exit(1);
}
const browser = await openBrowser();
let passed = 0;

interface Failure {
  task: Task;
  text: string;
}

/** Plays stories until none is left; gives those that failed. */
async function work(number: number, queue: Task[]): Promise<Failure[]> {
  const failures: Failure[] = [];
  const simulation = await Simulation.startAnywhere(100 + number);
  for (let task = queue.shift(); task; task = queue.shift()) {
    const title = task.title + nameOfLook(task.look);
    const startedAt = Date.now();
    try {
      await play(task, browser, simulation);
      passed++;
      console.log(`ok      ${title} (${((Date.now() - startedAt) / 1000).toFixed(1)} s)`);
    } catch (error) {
      failures.push({ task, text: `${title}\n${(error as Error).stack || error}\n` });
      console.log(`FAILED  ${title}`);
    }
  }
  await simulation.stop();
  return failures;
}

const workers = Array.from({ length: Math.min(WORKERS, tasks.length) }, (_, i) => work(i, tasks));
let failures = (await Promise.all(workers)).flat();
// A busy machine can make a story late. One that passes alone has not failed, but is told of.
if (failures.length > 0 && failures.length <= WORKERS) {
  const late = failures;
  failures = await work(
    0,
    late.map(({ task }) => task),
  );
  const hasFailed = new Set(failures.map(({ task }) => task));
  for (const { task, text } of late)
    if (!hasFailed.has(task)) console.log(`\nPassed only when played alone: ${text}`);
}
await browser.close();
// At the end, where they are found.
for (const { text } of failures) console.log(`\nFAILED  ${text}`);
console.log(`${passed} passed, ${failures.length} failed`);
process.exit(failures.length ? 1 : 0);
