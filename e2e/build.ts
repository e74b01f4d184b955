import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { theBrowser } from '../tools/browser.mjs';
import { buildWeb } from '../tools/build.mjs';
import { startBundler } from '../tools/bundler.mjs';

/**
 * Builds the app before the first story, unless nothing has changed. DEVELOPMENT=1 uses a development build, where
 * errors that React reports fail the story.
 */
export default async function build() {
  mkdirSync(join(import.meta.dirname, '..', 'shots'), { recursive: true });
  const building = process.env.DEVELOPMENT
    ? startBundler({ isQuiet: true }).then((port) => {
        process.env.BUNDLER_PORT = String(port);
      })
    : buildWeb().then(({ code, output }) => {
        if (code !== 0) throw new Error(output);
      });
  await Promise.all([building, theBrowser()]);
}
