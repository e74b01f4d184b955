import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import type {
  Browser,
  BrowserContext,
  BrowserContextOptions,
  CDPSession,
  JSHandle,
  Page,
} from 'playwright-core';
import type { Simulation } from '../simulator/simulation';
import {
  KEY_DATA_USER,
  KEY_ONBOARDING,
  KEY_STORE_ACCOUNT,
  KEY_WAS_SHOW_PERMISSION_DESCRIPTION,
} from '../src/app/constants/storageKeys';
import { openPhone } from './browser';
import { readStored, type Stored, store } from './stored';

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

/** What the app keeps of who has signed in, with the key that opens it. */
const SESSION: Parameters<typeof readStored>[1] = {
  storage: [
    'texts',
    KEY_ONBOARDING,
    KEY_WAS_SHOW_PERMISSION_DESCRIPTION,
    KEY_DATA_USER,
    KEY_STORE_ACCOUNT,
  ],
  vault: ['keys', 'vault'],
};

/**
 * A phone on which each story begins as on one that was never used. What its browser has loaded and compiled of the
 * app stays, which saves a third of a story: one page keeps the process in which all pages of the phone live.
 */
export class LastingPhone {
  private static readonly all = new WeakMap<BrowserContext, LastingPhone>();
  static of = (page: Page) => LastingPhone.all.get(page.context());

  /** who has signed in, by the houses that there were; the server knew his language since */
  private readonly sessions = new Map<string, { stored: JSHandle<Stored>; lang?: string }>();

  private constructor(
    readonly context: BrowserContext,
    private readonly simulation: Simulation,
    private readonly keeper: Page,
    private readonly hand: CDPSession,
  ) {}

  static async open(browser: Browser, simulation: Simulation, options: BrowserContextOptions) {
    const context = await openPhone(browser, options);
    const keeper = await context.newPage();
    await keeper.goto('/pages/privacy');
    await keepScripts(keeper);
    const hand = await context.newCDPSession(keeper);
    const phone = new LastingPhone(context, simulation, keeper, hand);
    LastingPhone.all.set(context, phone);
    return phone;
  }

  /** Signs in who has been signed in before, as a phone does that is used for the second time; false for others. */
  async signInAgain(user: string) {
    const session = this.sessions.get(this.simulation.scenario + user);
    if (!session) return false;
    Object.assign(this.accountOf(user) ?? {}, { lang: session.lang });
    await store(this.keeper, session.stored);
    return true;
  }

  /** Keeps for later stories who has just signed in. */
  async keepSession(user: string) {
    const stored = await readStored(this.keeper, SESSION);
    const lang = this.accountOf(user)?.lang;
    this.sessions.set(this.simulation.scenario + user, { stored, lang });
  }

  private accountOf = (user: string) =>
    this.simulation.world.accounts.find(({ phone, email }) => phone === user || email === user);

  /** Forgets all that a story has left: its pages, what they have stored, what they were allowed. */
  async forget() {
    await this.context.setOffline(false);
    await this.context.clearPermissions();
    const [, ...used] = this.context.pages();
    for (const page of used) if (page.url() !== 'about:blank') await page.goto('about:blank');
    await this.hand.send('Storage.clearDataForOrigin', {
      origin: new URL(this.simulation.address).origin,
      storageTypes: 'cookies,local_storage,cache_storage,service_workers,file_systems',
    });
    // Cleared from outside, the databases of this page would no longer be those of the others.
    await this.keeper.evaluate(async () => {
      for (const { name = '' } of await indexedDB.databases())
        await new Promise((done, fail) => {
          const deleting = indexedDB.deleteDatabase(name);
          deleting.onsuccess = done;
          deleting.onerror = fail;
        });
    });
    // Closing one page takes the scripts from all.
    if (used.length < EMPTY_PAGES) return;
    for (const page of used) await page.close();
    await keepScripts(this.keeper);
  }
}
