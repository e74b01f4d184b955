import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import type {
  Browser,
  BrowserContext,
  BrowserContextOptions,
  CDPSession,
  Page,
} from 'playwright-core';
import { openPhone } from './browser';

/** How many pages stay open empty */
const EMPTY_PAGES = 50;

/** Takes every call and says nothing. */
const silent = createServer(() => {}).listen(0, '127.0.0.1');
const listening = once(silent, 'listening');

/**
 * Lets the app's scripts lie ready in the process of a page, for the pages beside it. A script that has run is
 * forgotten, so here they wait for one that never comes.
 */
async function keepScripts(page: Page) {
  await listening;
  const { port } = silent.address() as AddressInfo;
  await page.evaluate(async (never) => {
    const app = new DOMParser().parseFromString(await (await fetch('/')).text(), 'text/html');
    const files = [...app.scripts].map(({ src }) => src).filter((src) => src.includes('/_expo/'));
    performance.clearResourceTimings();
    for (const src of [never, ...files])
      document.head.append(Object.assign(document.createElement('script'), { async: false, src }));
    const areThere = () => files.every((src) => performance.getEntriesByName(src).length);
    while (!areThere()) await new Promise((done) => setTimeout(done, 20));
  }, `http://127.0.0.1:${port}/`);
}

/**
 * A phone on which each story begins as on one that was never used. What its browser has loaded and compiled of the
 * app stays, which saves a third of a story: one page keeps the process in which all pages of the phone live.
 */
export class LastingPhone {
  private constructor(
    readonly context: BrowserContext,
    private readonly origin: string,
    private readonly keeper: Page,
    private readonly hand: CDPSession,
  ) {}

  static async open(browser: Browser, options: BrowserContextOptions & { baseURL: string }) {
    const context = await openPhone(browser, options);
    const keeper = await context.newPage();
    await keeper.goto('/pages/privacy');
    await keepScripts(keeper);
    const { origin } = new URL(options.baseURL);
    return new LastingPhone(context, origin, keeper, await context.newCDPSession(keeper));
  }

  /** Forgets all that a story has left: its pages, what they have stored, what they were allowed. */
  async forget() {
    await this.context.setOffline(false);
    await this.context.clearPermissions();
    const [, ...used] = this.context.pages();
    for (const page of used) if (page.url() !== 'about:blank') await page.goto('about:blank');
    await this.hand.send('Storage.clearDataForOrigin', {
      origin: this.origin,
      storageTypes: 'all',
    });
    // Closing one page takes the scripts from all.
    if (used.length < EMPTY_PAGES) return;
    for (const page of used) await page.close();
    await keepScripts(this.keeper);
  }
}
