import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { theBrowser } from '../tools/browser.mjs';
import { buildForDevelopment, buildWeb } from '../tools/build.mjs';

/**
 * Builds the app before the first story, unless nothing has changed. DEVELOPMENT=1 uses a development build, where
 * errors that React reports fail the story.
 */
export default async function build() {
  mkdirSync(join(import.meta.dirname, '..', 'shots'), { recursive: true });
  const building = process.env.DEVELOPMENT ? buildForDevelopment() : buildWeb();
  const [{ code, output }] = await Promise.all([building, theBrowser()]);
  if (code !== 0) throw new Error(output);
}
