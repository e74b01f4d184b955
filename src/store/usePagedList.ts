import { useRef, useState } from 'react';
import { errorText, flashMessageShowError } from '../app/flash';
import type { Fetched } from '../components/useFetched';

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

const behind = <T>(list: T[], page: T[]) => [...list, ...page];

/**
 * A list that comes from the server page by page. `start` asks a new question; answers to the one before it
 * are dropped. `more` reads on, `again` reads the first page anew; the list stays as it is until that is there.
 * `join` puts a further page to the list, `setItems` changes it by hand. After `reopen`, a list that had come to
 * its end asks once more. A page with fewer entries than `full` is the last. `of` tells what is known of the first page.
 */
export function usePagedList<T>(join: (list: T[], page: T[]) => T[] = behind, full = 1) {
  const [items, setItems] = useState<T[]>([]);
  const [isKnown, setKnown] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  /** the page that is on its way */
  const [reading, setReading] = useState<'first' | 'more'>();
  const current = useRef<Question<T>>(undefined);

  const read = async (question: Question<T>) => {
    if (question.isBusy || question.isAtEnd) return;
    const isFirst = question.next === 1;
    const isCurrent = () => question === current.current;
    question.isBusy = true;
    setReading(isFirst ? 'first' : 'more');
    try {
      const page = (await question.load(question.next)).data ?? [];
      if (!isCurrent()) return;
      question.next += 1;
      question.before = undefined;
      question.isAtEnd = page.length < full;
      setItems((before) => (isFirst ? page : join(before, page)));
      if (isFirst) {
        setKnown(true);
        setFailure(null);
      }
      setReading(undefined);
    } catch (error) {
      if (!isCurrent()) return;
      if (isFirst) setFailure(errorText(error));
      else flashMessageShowError(error);
      setReading(undefined);
      if (question.before) current.current = question.before;
    } finally {
      question.isBusy = false;
    }
  };

  const ask = (load: LoadPage<T>, before?: Question<T>) => {
    current.current = { load, next: 1, isBusy: false, isAtEnd: false, before };
    return read(current.current);
  };
  const start = (load: LoadPage<T>) => {
    setItems([]);
    setKnown(false);
    return ask(load);
  };
  const more = () => current.current && current.current.next > 1 && read(current.current);
  const again = async () => {
    if (current.current) await ask(current.current.load, current.current);
  };
  const reopen = () => {
    if (current.current) current.current.isAtEnd = false;
  };
  const of: Fetched<T[]> = {
    data: isKnown ? items : null,
    // Nobody has asked yet: that is about to happen.
    isLoading: reading === 'first' || (!isKnown && failure === null),
    failure,
    reload: again,
  };
  return { items, setItems, of, isReadingOn: reading === 'more', start, more, again, reopen };
}
