import type { Id, Reply } from '../records';
import { currentUser } from '../session';
import { translate } from '../texts/translate';
import { Unanswered } from './exchange';

/** What came of something that must not happen twice. */
type Outcome<T = unknown> =
  /** without `reply` when no answer came and the app has found it on the server */
  | { is: 'done'; reply?: Reply<T> }
  /** with the text for the person */
  | { is: 'refused'; reason: unknown }
  /** It may have been done, and the server cannot be asked now. */
  | { is: 'unknown' };

interface Attempt<T> {
  /** what makes it the same thing when it is tried again: what it is, where it belongs, what it says */
  name: readonly unknown[];
  /** It was tried before, perhaps by an app that was closed since: this one looks first. */
  isRepeated?: boolean;
  send: () => Promise<Reply<T>>;
  /** Asks the server whether it is there. Rejects when nobody says. */
  look: () => Promise<boolean>;
}

/** How to find out about what may have been done, by name. Whoever tries one of these again looks first. */
const unsettled = new Map<string, () => Promise<boolean>>();

/** Sends something that must not happen twice, and looks at the server when no answer comes. Never rejects. */
export async function once<T>({ name, isRepeated, send, look }: Attempt<T>): Promise<Outcome<T>> {
  const key = JSON.stringify([currentUser()?.id, ...name]);
  const earlier = unsettled.get(key) ?? (isRepeated ? look : undefined);
  if (earlier) {
    const isThere = await earlier().catch(() => null);
    if (isThere === null) return { is: 'unknown' };
    unsettled.delete(key);
    if (isThere) return { is: 'done' };
  }
  try {
    return { is: 'done', reply: await send() };
  } catch (reason) {
    if (!(reason instanceof Unanswered)) return { is: 'refused', reason };
  }
  const isThere = await look().catch(() => null);
  if (isThere) return { is: 'done' };
  // Also when it is not there: a slow server may still be at work on it.
  unsettled.set(key, look);
  return isThere === null
    ? { is: 'unknown' }
    : { is: 'refused', reason: translate('noAnswerNotDone') };
}

/** The reply to what was done; fails with the text for the person when it was not, or when nobody knows. */
export function done<T>(outcome: Outcome<T>): Partial<Reply<T>> {
  if (outcome.is === 'done') return outcome.reply ?? {};
  throw outcome.is === 'refused' ? outcome.reason : translate('noAnswerLookFirst');
}

/**
 * Looks for a new entry: one that is in the server's list now, and was not in that of before. Without the list
 * of before nobody can say.
 */
export function isNewIn<T extends { id: Id }>(
  before: readonly Pick<T, 'id'>[] | null | undefined,
  load: () => Promise<readonly T[]>,
  isIt: (entry: T) => boolean,
): () => Promise<boolean> {
  const known = before && new Set(before.map(({ id }) => String(id)));
  return async () => {
    if (!known) throw translate('noAnswerLookFirst');
    return (await load()).some((entry) => !known.has(String(entry.id)) && isIt(entry));
  };
}

/** Ends something. When the answer is lost, or it has been ended before, it counts whether the server still has it. */
export async function endOnServer<T>(
  end: () => Promise<T>,
  isThere: () => Promise<boolean>,
): Promise<T | undefined> {
  try {
    return await end();
  } catch (error) {
    if (await isThere().catch(() => true)) throw error;
    return undefined;
  }
}
