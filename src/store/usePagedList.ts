import { useRef, useState } from 'react';
import { flashMessageShowError } from '../app/flash';

/** Gives a page of a list, from 1. An empty one is behind the last. */
export type LoadPage<T> = (page: number) => Promise<{ data?: T[] | null }>;

interface Question<T> {
  load: LoadPage<T>;
  next: number;
  isBusy: boolean;
  isAtEnd: boolean;
}

/** What the list is at: its first page, a further one, or nothing. `failed` means that there is no list. */
export type ListPhase = 'first' | 'more' | 'failed' | 'idle';

/**
 * A list that comes from the server page by page. `start` asks a new question; answers to the one before it
 * are dropped. `more` reads on, `again` reads the first page anew.
 */
export function usePagedList<T>() {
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
      question.isAtEnd = !page.length;
      setItems((before) => (isFirst ? page : [...before, ...page]));
      setPhase('idle');
    } catch (error) {
      if (!isCurrent()) return;
      flashMessageShowError(error);
      setPhase(isFirst ? 'failed' : 'idle');
    }
    question.isBusy = false;
  };

  const ask = (load: LoadPage<T>) => {
    current.current = { load, next: 1, isBusy: false, isAtEnd: false };
    return read(current.current);
  };
  const start = (load: LoadPage<T>) => {
    setItems([]);
    return ask(load);
  };
  const more = () => current.current && current.current.next > 1 && read(current.current);
  const again = () => current.current && ask(current.current.load);
  return { items, phase, start, more, again };
}
