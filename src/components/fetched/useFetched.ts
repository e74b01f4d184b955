import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useDeferredValue, useRef, useState } from 'react';
import { errorText } from '../../app/flash';
import { type RootState, useAppSelector } from '../../app/store';

/** What somebody else knows: the server, a gateway or a device. `FetchedView` draws it in each of its states. */
export interface Fetched<T> {
  /** null as long as nobody has told it. What was told stays while it is asked for anew, and when that fails. */
  data: T | null;
  isLoading: boolean;
  /** why the last question was in vain, for the person to read */
  failure: string | null;
  /** Asks anew. It never rejects: see `failure`. */
  reload: () => Promise<void>;
}

interface Answer<T> {
  to: unknown;
  data: T | null;
  failure: string | null;
  isLoading: boolean;
}

/**
 * What a screen asks for: whenever it comes into sight, and with `reload`. Another `fetch` is another question,
 * whose answer nobody knows yet; so it stays the same between drawings (`useCallback`).
 */
export function useFetched<T>(fetch: () => Promise<T | null>): Fetched<T> {
  const unknown: Answer<T> = { to: fetch, data: null, failure: null, isLoading: true };
  const [last, setLast] = useState(unknown);
  const answer = last.to === fetch ? last : unknown;
  const newest = useRef<object>(undefined);

  const reload = useCallback(async () => {
    const round = {};
    newest.current = round;
    const change = (news: Partial<Answer<T>>) => {
      if (newest.current !== round) return;
      setLast((before) => ({
        ...(before.to === fetch ? before : { to: fetch, data: null, failure: null }),
        isLoading: false,
        ...news,
      }));
    };
    change({ isLoading: true });
    try {
      change({ data: await fetch(), failure: null });
    } catch (error) {
      change({ failure: errorText(error) });
    }
  }, [fetch]);
  useFocusEffect(
    useCallback(() => {
      // To ask takes time too: first the page stands.
      const asking = setTimeout(reload);
      return () => clearTimeout(asking);
    }, [reload]),
  );
  const { data, failure, isLoading } = answer;
  return { data, failure, isLoading, reload };
}

/**
 * What is known as soon as it is drawn. A page is drawn in small pieces when its answer comes, between which the app
 * hears the next tap; meanwhile it is as if the answer were still on its way.
 */
export function useDrawn<T>(of: Fetched<T>): Fetched<T> {
  const isKnown = of.data !== null;
  const isDrawn = useDeferredValue(isKnown);
  return isKnown && !isDrawn ? { ...of, data: null, isLoading: true } : of;
}

/** What was told first. A form keeps to it while the rest is asked for anew. */
export function useFirst<T>(data: T | null): T | null {
  const [first, setFirst] = useState(data);
  if (first === null && data !== null) setFirst(data);
  return first ?? data;
}

/**
 * A list in the store that devices fill one by one. Entries that are there are known; that there are none is known
 * once whoever was asked has answered.
 */
export const filledBy = <T>(
  asked: Fetched<unknown>,
  entries: readonly T[],
): Fetched<readonly T[]> => ({
  ...asked,
  data:
    entries.length > 0 || (asked.data !== null && !asked.isLoading && asked.failure === null)
      ? entries
      : null,
});

/**
 * The same for what a slice keeps: `select` reads it, null before it was told; `load` asks for it, brings the
 * answer into the store and rejects when there is none.
 */
export function useLoaded<T>(
  select: (state: RootState) => T | null | undefined,
  load: () => Promise<unknown>,
  isSame?: (a: T | null | undefined, b: T | null | undefined) => boolean,
): Fetched<T> {
  const data = useAppSelector(select, isSame) ?? null;
  const { failure, isLoading, reload } = useFetched(load);
  return { data, failure, isLoading, reload };
}
