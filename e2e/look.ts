import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';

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

export const nameOfLook = (look: Look) =>
  look === usualLook ? '' : ` ${look.theme} ${look.width} ${look.language}`;

/** Chooses the theme before the app starts for the first time. */
export async function setTheme(page: Page, theme: Look['theme']) {
  await page.goto('/pages/privacy');
  await page.evaluate(
    (name) =>
      new Promise<void>((done, fail) => {
        const opening = indexedDB.open('storage', 1);
        opening.onupgradeneeded = () => opening.result.createObjectStore('texts');
        opening.onerror = fail;
        opening.onsuccess = () => {
          const change = opening.result.transaction('texts', 'readwrite');
          change.objectStore('texts').put(name, 'theme');
          change.objectStore('texts').put('false', 'themeFollowsSystem');
          change.oncomplete = () => done();
        };
      }),
    `${theme}_theme`,
  );
}

const src = join(import.meta.dirname, '..', 'src');

/** Gives the app's words in another language for its English ones, so that stories are written in English. */
export async function speak(language: Language): Promise<(english: string) => string> {
  const words = new Map<string, string>();
  if (language !== 'en')
    for (const path of readdirSync(src, { recursive: true, encoding: 'utf8' })) {
      if (!path.endsWith(join('texts', 'en.ts'))) continue;
      const { en } = await import(join(src, path));
      const other = (await import(join(src, path, '..', `${language}.ts`)))[language];
      for (const [key, text] of Object.entries<string>(en)) {
        const found = other[key];
        // The "OK" of a remote is the same everywhere, that of a question is not.
        if (found === text) continue;
        // Where two words are one in English, the shorter one stands in the longer one too.
        if (found.length < (words.get(text) ?? `${found} `).length) words.set(text, found);
      }
    }
  return (english) => words.get(english) ?? english;
}
