import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { allLooks, nameOfLook, usualLook } from './look';
import type { Options } from './phoneTest';

// LANGUAGE=vi runs the stories in Vietnamese, LOOKS=1 in both themes and at two widths.
const { LANGUAGE = 'en', LOOKS, DEVELOPMENT } = process.env;
const language = LANGUAGE as typeof usualLook.language;
const looks = LOOKS ? allLooks(language) : [{ ...usualLook, language }];

/** `npm test` runs the stories with both builds at the same time. */
const kind = DEVELOPMENT ? '-development' : '';

export default defineConfig<Options>({
  testMatch: 'stories.spec.ts',
  globalSetup: './build.ts',
  outputDir: `../shots/failed${kind}`,
  reporter: [['list'], ['html', { open: 'never', outputFolder: `../shots/report${kind}` }]],
  fullyParallel: true,
  // Run one story per processor core: its browser, simulator and test code keep one core busy.
  workers: availableParallelism(),
  // Stories take much longer on a busy machine or with SLOW_NETWORK=1.
  timeout: 240_000,
  retries: 1,
  use: { trace: 'on-first-retry', screenshot: 'only-on-failure' },
  projects: looks.map((look) => ({ name: nameOfLook(look).trim() || 'stories', use: { look } })),
});
