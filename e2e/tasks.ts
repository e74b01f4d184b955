import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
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

export type Found = Story & { file: string };

/** All stories by their titles. */
export async function readStories(): Promise<Map<string, Found>> {
  const folder = join(import.meta.dirname, 'stories');
  const files = readdirSync(folder).filter((name) => name.endsWith('.ts'));
  const all = await Promise.all(
    files.map(async (name) => {
      const { stories }: { stories: Stories } = await import(join(folder, name));
      return Object.entries(stories).map(([title, story]): [string, Found] => [
        title,
        { ...(typeof story === 'function' ? { run: story } : story), file: basename(name, '.ts') },
      ]);
    }),
  );
  return new Map(all.flat());
}
