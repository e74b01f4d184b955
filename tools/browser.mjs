import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { root, run } from './run.mjs';

const folder = join(root, 'node_modules', '.cache');
const browser = join(folder, 'browser');

/** The package unpacks into the folder for temporary files. */
const UNPACK = "import('@sparticuz/chromium').then((browser) => browser.default.executablePath())";

/**
 * What starts the browser that a package of the project brings; on other systems than Linux the installed Chrome.
 * It is unpacked aside and moved to its place whole: processes that start it side by side never meet half of it.
 */
export async function theBrowser() {
  if (process.platform !== 'linux') return { channel: 'chrome' };
  if (!existsSync(browser)) {
    mkdirSync(folder, { recursive: true });
    const fresh = mkdtempSync(join(folder, 'browser-'));
    const { code, output } = await run(process.execPath, ['-e', UNPACK], {
      env: { TMPDIR: fresh },
    });
    if (code !== 0) throw new Error(output);
    try {
      renameSync(fresh, browser);
    } catch (error) {
      rmSync(fresh, { recursive: true });
      // Somebody else was faster.
      if (!existsSync(browser)) throw error;
    }
  }
  return { executablePath: join(browser, 'chromium') };
}
