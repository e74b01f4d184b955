// npm run bench: builds what has changed and measures it in a browser.
import { openGallery } from '../gallery/open.mjs';
import { buildWeb } from './build.mjs';
import { install } from './install.mjs';
import { run } from './run.mjs';

await install();
const { code, output } = await buildWeb();
if (code !== 0) {
  console.error(output);
  process.exit(1);
}
const gallery = await openGallery();
const result = await run(process.execPath, ['--import', 'tsx', 'bench/run.ts'], {
  isShown: true,
  env: { GALLERY: gallery.address },
});
process.exit(result.code);
