import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
} from 'playwright-core';
import { theBrowser } from '../tools/browser.mjs';

/** ms until something that should show counts as missing */
const SHOWS_WITHIN = 10_000;

export async function openBrowser(args: string[] = []): Promise<Browser> {
  const start = await theBrowser();
  const launch = () => chromium.launch({ ...start, args });
  // On a busy machine it sometimes ends while it starts.
  return launch().catch(launch);
}

/** A phone that was never used. */
export async function openPhone(
  browser: Browser,
  options: BrowserContextOptions,
): Promise<BrowserContext> {
  const phone = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'en-US',
    hasTouch: true,
    isMobile: true,
    geolocation: { latitude: 21.03, longitude: 105.85 },
    ...options,
  });
  phone.setDefaultTimeout(SHOWS_WITHIN);
  // Functions that run in the page were compiled for here, where this helper exists.
  await phone.addInitScript('globalThis.__name = (named) => named');
  // Only who taps twice is faster than what shields a new page from him: see tapTwice.
  await phone.addInitScript(() => {
    const unshielded = new CSSStyleSheet();
    unshielded.replaceSync('[data-testid="shield"] { display: none }');
    document.adoptedStyleSheets = [unshielded];
  });
  return phone;
}
