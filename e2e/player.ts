// A process of its own that plays the stories it is given, one after the other, with its own browser and house.
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { showChangesFrom } from '../simulator/page';
import { Simulation } from '../simulator/simulation';
import { openBrowser, openPhone } from './browser';
import { nameOfLook, setTheme, speak } from './look';
import { LastingPhone } from './phone';
import { type Report, readStories, type Task } from './tasks';

/** ms for one story */
const PATIENCE = 60_000;

/** A page lives for seconds, the process in which one follows the other for minutes. */
const FLAGS = [
  // Nothing is worth being compiled for speed; what was compiled at all stays for the next page.
  '--js-flags=--no-opt --no-maglev --always-sparkplug --no-flush-bytecode --no-memory-reducer --min-semi-space-size=32',
  '--process-per-site',
  // It would be compiled beside, each time anew.
  '--disable-features=ScriptStreaming',
  // Nor written down for later: the process still knows it.
  '--v8-cache-options=none',
];

const shots = join(import.meta.dirname, '..', 'shots');
const [number = 0, bundler = 0] = process.argv.slice(2).map(Number);
showChangesFrom(bundler);
const [stories, simulation] = await Promise.all([
  readStories(),
  Simulation.startAnywhere(100 + number),
]);
let browser: Browser | undefined;
/** by what they look like; a story that wants another one has its own */
const usualPhones = new Map<string, LastingPhone>();

async function play({ title, look }: Task) {
  const story = stories.get(title);
  if (!story) throw new Error('The story is gone');
  if (!browser?.isConnected()) {
    browser = await openBrowser(FLAGS);
    usualPhones.clear();
  }
  simulation.play(story.scenario ?? 'demo');
  const usual = {
    baseURL: simulation.address,
    viewport: { width: look.width, height: 844 },
    locale: look.language,
    // Pages don't slide, as on a phone whose owner wants it so: it saves a tenth of the time.
    reducedMotion: 'reduce' as const,
  };
  const name = nameOfLook(look);
  const lasting = story.phone
    ? undefined
    : (usualPhones.get(name) ?? (await LastingPhone.open(browser, simulation, usual)));
  const phone = lasting?.context ?? (await openPhone(browser, { ...usual, ...story.phone }));
  // A build for development is large.
  if (bundler) phone.setDefaultNavigationTimeout(PATIENCE);
  if (story.allowed) await phone.grantPermissions(story.allowed);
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
      if (bundler)
        page.on('console', (said) => {
          // What has no arguments is the browser's own word, of a request that got no answer.
          if (said.type() === 'error' && said.args().length)
            fail(new Error(`The page says: ${said.text()}`));
        });
      story.run({ page, simulation, say, look: takePicture }).then(done, fail);
    });
    const [fault] = simulation.world.faults;
    if (fault) throw new Error(`The server could not read a request: ${fault}`);
    if (lasting) {
      await lasting.forget();
      usualPhones.set(name, lasting);
    } else await phone.close();
  } catch (error) {
    await takePicture(`failed ${title}`).catch(() => {});
    // What a story that has failed still waits for must not come on the phone of another one.
    usualPhones.delete(name);
    await phone.close();
    throw error;
  } finally {
    clearTimeout(timer);
  }
}

// A story that has failed may still wait for more, which does not come either. The others go on.
process.on('unhandledRejection', (reason) => console.log(`Unheard: ${reason}`.split('\n')[0]));
process.on('disconnect', () => process.exit());
process.on('message', async (task: Task) => {
  const startedAt = Date.now();
  const fault = await play(task).then(
    () => undefined,
    (error: Error) => error.stack || String(error),
  );
  process.send?.({ fault, seconds: (Date.now() - startedAt) / 1000 } satisfies Report);
});
