import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { store } from './stored';
import type { Say } from './story';

type Language = 'en' | 'vi' | 'lo' | 'ja';

/** How a phone is set up: its pictures are named after what differs from the usual one. */
export interface Look {
  theme: 'light' | 'dark';
  width: number;
  language: Language;
}

export const usualLook: Look = { theme: 'light', width: 390, language: 'en' };

/** All looks that a screen is judged in. */
export const allLooks = (language: Language): Look[] =>
  (['light', 'dark'] as const).flatMap((theme) =>
    [360, 430].map((width) => ({ theme, width, language })),
  );

const told = ({ theme, width, language }: Look) => ` ${theme} ${width} ${language}`;
export const nameOfLook = (look: Look) => (told(look) === told(usualLook) ? '' : told(look));

/** Chooses the theme before the app starts for the first time. */
export async function setTheme(page: Page, theme: Look['theme']) {
  await page.goto('/pages/privacy');
  await store(page, {
    storage: { table: 'texts', records: { theme: `${theme}_theme`, themeFollowsSystem: 'false' } },
  });
}

const src = join(import.meta.dirname, '..', 'src');

async function read(language: Language): Promise<Say> {
  const words = new Map<string, string>();
  for (const path of readdirSync(src, { recursive: true, encoding: 'utf8' })) {
    if (!path.endsWith(join('texts', `${language}.ts`))) continue;
    const table = (await import(join(src, path)))[language];
    for (const [key, text] of Object.entries<string>(table)) words.set(key, text);
  }
  return (key) => words.get(key) ?? key;
}

const known = new Map<Language, Promise<Say>>();
/** Gives the app's words in a language by their keys, so that rewording one breaks no story. */
export function speak(language: Language): Promise<Say> {
  const say = known.get(language) ?? read(language);
  known.set(language, say);
  return say;
}
