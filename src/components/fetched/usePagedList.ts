import { useEffect, useRef, useState } from 'react';
import { errorText, flashMessageShowError } from '../../app/flash';
import type { Fetched } from './useFetched';

/** Gives a page of a list, from 1. An empty one is behind the last. */
type LoadPage<T> = (page: number) => Promise<{ data?: T[] | null }>;

interface Question<T> {
  load: LoadPage<T>;
  next: number;
  isBusy: boolean;
  isAtEnd: boolean;
  /** the one that goes on when this one fails */
  before?: Question<T>;
}

const asked = <T>(load: LoadPage<T>, next = 1, before?: Question<T>): Question<T> => ({
  ...{ load, next, before },
  ...{ isBusy: false, isAtEnd: false },
});

interface PagesOptions<T> {
  /** Puts a page that has come behind those before it; the first one takes the place of all. */
  take: (page: T[], number: number) => void;
  /** Where a list goes on that is there already. */
  from?: { load: LoadPage<T>; next: number };
  /** a page with fewer entries is the last */
  full?: number;
  /** Tells that a page could not be had. Where the list is still empty, `of` tells it too. */
  onFailure?: (reason: unknown, number: number) => void;
}

const tellOfFurther = (reason: unknown, number: number) => {
  if (number > 1) flashMessageShowError(reason);
};

/**
 * Reads a list that comes from the server page by page, for whoever keeps it. `start` asks a new question; answers
 * to the one before it are dropped. `more` reads on, also after a failure, and gives the page if it has read one.
 * `again` reads the first page anew. After `reopen`, a list that had come to its end asks once more. `of` tells what
 * is known of the first page.
 */
export function usePages<T>(options: PagesOptions<T>) {
  const { take, from, full = 1, onFailure = tellOfFurther } = options;
  const [isKnown, setKnown] = useState(!!from);
  const [isAtEnd, setAtEnd] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  /** the page that is on its way */
  const [reading, setReading] = useState<'first' | 'more'>();
  const current = useRef(from && asked(from.load, from.next));
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const read = async (question: Question<T>) => {
    if (question.isBusy || question.isAtEnd) return;
    const number = question.next;
    const isCurrent = () => question === current.current && isOpen.current;
    question.isBusy = true;
    setReading(number === 1 ? 'first' : 'more');
    try {
      const page = (await question.load(number)).data ?? [];
      if (!isCurrent()) return;
      question.next += 1;
      question.before = undefined;
      question.isAtEnd = page.length < full;
      take(page, number);
      setAtEnd(question.isAtEnd);
      setKnown(true);
      setFailure(null);
      setReading(undefined);
      return page;
    } catch (error) {
      if (!isCurrent()) return;
      if (number === 1) setFailure(errorText(error));
      onFailure(error, number);
      setReading(undefined);
      if (question.before) current.current = question.before;
    } finally {
      question.isBusy = false;
    }
  };

  const start = (load: LoadPage<T>) => {
    setKnown(false);
    setAtEnd(false);
    current.current = asked(load);
    return read(current.current);
  };
  const more = async () => {
    if (current.current && current.current.next > 1) return read(current.current);
  };
  const again = async () => {
    if (!current.current) return;
    current.current = asked(current.current.load, 1, current.current);
    await read(current.current);
  };
  const reopen = () => {
    if (current.current) current.current.isAtEnd = false;
  };
  const of: Fetched<true> = {
    data: isKnown || null,
    // Nobody has asked yet: that is about to happen.
    isLoading: reading === 'first' || (!isKnown && failure === null),
    failure,
    reload: again,
  };
  return { of, isReadingOn: reading === 'more', isAtEnd, start, more, again, reopen };
}

const behind = <T>(list: T[], page: T[]) => [...list, ...page];

/**
 * The same for a list that only one screen shows, and keeps. `join` puts a further page to it, `setItems` changes
 * it by hand.
 */
export function usePagedList<T>(join: (list: T[], page: T[]) => T[] = behind, full = 1) {
  const [items, setItems] = useState<T[]>([]);
  const pages = usePages<T>({
    full,
    take: (page, number) => setItems((before) => (number === 1 ? page : join(before, page))),
  });
  const start: typeof pages.start = (load) => {
    setItems([]);
    return pages.start(load);
  };
  const of: Fetched<T[]> = { ...pages.of, data: pages.of.data && items };
  return { ...pages, items, setItems, of, start };
}
