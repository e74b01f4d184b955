import { changedFiles } from '../tools/changed.mjs';
import { affectedStories } from './affectedStories';
import { test } from './phoneTest';
import { readStories } from './readStories';

// Start with the longest stories, so that all workers finish at about the same time.
const lengthOf = ({ isLong, run }: { isLong?: boolean; run: unknown }) =>
  isLong ? Number.MAX_SAFE_INTEGER : String(run).length;

const stories = await readStories();
// CHANGED=1 runs only a few stories that cover the changes on this branch.
const chosen = process.env.CHANGED && (await affectedStories(stories, await changedFiles(), 8));

for (const [title, story] of [...stories].sort(
  ([, one], [, other]) => lengthOf(other) - lengthOf(one),
))
  if (!chosen || chosen.includes(title))
    test(title, { tag: `@${story.file}` }, ({ play }) => play(story));
