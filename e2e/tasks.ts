import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Look } from './look';
import type { Stories, Story } from './story';

/** One story to play on one kind of phone. */
export interface Task {
  title: string;
  look: Look;
}

/** What a process that plays stories tells. */
export interface Report {
  /** why the story failed */
  fault?: string;
  seconds: number;
}

export async function readStories(): Promise<Map<string, Story>> {
  const folder = join(import.meta.dirname, 'stories');
  const files = readdirSync(folder).filter((name) => name.endsWith('.ts'));
  const all = await Promise.all(
    files.map(async (name) => (await import(join(folder, name))).stories as Stories),
  );
  return new Map(
    all
      .flatMap((stories) => Object.entries(stories))
      .map(([title, story]) => [title, typeof story === 'function' ? { run: story } : story]),
  );
}
