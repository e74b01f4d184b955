import type { BrowserContextOptions, Page } from 'playwright-core';
import type { Simulation } from '../simulator/simulation';
import type { TextKey } from '../src/app/texts/translate';

/** The app's own words in the language of this phone, by their key: `say('login')` is “Sign in”. */
export type Say = (key: TextKey) => string;

/** What a story works with: a phone that was never used, and a house of its own. */
export interface Scene {
  page: Page;
  simulation: Simulation;
  say: Say;
  /** Takes a picture into /shots, for people to look at. */
  look: (name: string) => Promise<void>;
}

export interface Story {
  /** what the house is like; the demo when left out */
  scenario?: string;
  /** what the app was allowed to use before; nothing when left out */
  allowed?: ('camera' | 'geolocation' | 'notifications')[];
  /** the phone, where it differs from the usual one: its size, its clock; no other story is played on it */
  phone?: BrowserContextOptions;
  /** takes much longer than its few lines tell, and so begins among the first */
  isLong?: boolean;
  run: (scene: Scene) => Promise<void>;
}

/** By the sentence that a story proves. */
export type Stories = Record<string, Story['run'] | Story>;
