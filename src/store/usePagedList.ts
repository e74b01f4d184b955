import { useRef, useState } from 'react';
import { flashMessageShowError } from '../app/flash';

/** Gives a page of a list, from 1. An empty one is behind the last. */
export type LoadPage<T> = (page: number) => Promise<{ data?: T[] | null }>;

interface Question<T> {
  load: LoadPage<T>;
  next: number;
  isBusy: boolean;
  isAtEnd: boolean;
  /** the one that goes on when this one fails */
  before?: Question<T>;
}

/** What the list is at: its first page, a further one, or nothing. `failed` means that there is no list. */
export type ListPhase = 'first' | 'more' | 'failed' | 'idle';

const behind = <T>(list: T[], page: T[]) => [...list, ...page];

/**
 * A list that comes from the server page by page. `start` asks a new question; answers to the one before it
 * are dropped. `more` reads on, `again` reads the first page anew; the list stays as it is until that is there.
 * `join` puts a further page to the list, `setItems` changes it by hand. After `reopen`, a list that had come to
 * its end asks once more. A page with fewer entries than `full` is the last.
 */
export function usePagedList<T>(join: (list: T[], page: T[]) => T[] = behind, full = 1) {
  const [items, setItems] = useState<T[]>([]);
  const [phase, setPhase] = useState<ListPhase>('idle');
  const current = useRef<Question<T>>(undefined);

  const read = async (question: Question<T>) => {
    if (question.isBusy || question.isAtEnd) return;
    const isFirst = question.next === 1;
    const isCurrent = () => question === current.current;
    question.isBusy = true;
    setPhase(isFirst ? 'first' : 'more');
    try {
      const page = (await question.load(question.next)).data ?? [];
      if (!isCurrent()) return;
      question.next += 1;
      question.before = undefined;
      question.isAtEnd = page.length < full;
      setItems((before) => (isFirst ? page : join(before, page)));
      setPhase('idle');
    } catch (error) {
      if (!isCurrent()) return;
      flashMessageShowError(error);
      setPhase(isFirst ? 'failed' : 'idle');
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
    return ask(load);
  };
  const more = () => current.current && current.current.next > 1 && read(current.current);
  const again = () => current.current && ask(current.current.load, current.current);
  const reopen = () => {
    if (current.current) current.current.isAtEnd = false;
  };
  return { items, setItems, phase, start, more, again, reopen };
}
