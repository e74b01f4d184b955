import {
  startTransition,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { Covered } from './pages/covered';

/**
 * How many parts of a page may be drawn: at first one, and another one each time the last stands. What nobody can see
 * yet comes so in small pieces, between which the app hears the next tap.
 */
export function useParts(count: number): number {
  const [parts, setParts] = useState(1);
  useEffect(() => {
    if (parts < count) startTransition(() => setParts(parts + 1));
  }, [parts, count]);
  return parts;
}

/** False while something is drawn for the first time, true once it stands. */
export const useStanding = (): boolean => useParts(2) === 2;

interface Growth {
  /** how many entries stand at once when the list opens, where drawing the list itself leaves time for them */
  first?: number;
  /** how many come with the next frame: a phone that draws them quickly gets twice as many with the one after */
  step?: number;
  /** all the rest comes together after so many */
  enough?: number;
  /** Whose entries they are: those of somebody else begin anew. */
  of?: unknown;
}

/** ms within which a step is drawn quickly */
const QUICK = 10;

/**
 * The entries of a list that grows while it is drawn, so that the app hears taps in between. Those that come while the
 * page is there begin with the next frame, after all else that has changed with them. They come in plain updates,
 * which are never broken off.
 */
export function useGrowing<Item>(
  entries: readonly Item[],
  { first = 0, step = 1, enough = Number.POSITIVE_INFINITY, of }: Growth,
) {
  const [drawn, setDrawn] = useState(entries.length && first);
  const [owner, setOwner] = useState(of);
  if (owner !== of) {
    setOwner(of);
    setDrawn(0);
  }
  const isWhole = drawn >= Math.min(entries.length, enough);
  const isCovered = useContext(Covered);
  const last = useRef({ size: step, begun: 0 });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it runs when a step has been drawn
  useLayoutEffect(() => {
    const { size, begun } = last.current;
    last.current.size = performance.now() - begun < QUICK ? 2 * size : step;
  }, [drawn, step]);
  useEffect(() => {
    if (isWhole || isCovered) return;
    const frame = requestAnimationFrame(() => {
      last.current.begun = performance.now();
      setDrawn(drawn + last.current.size);
    });
    return () => cancelAnimationFrame(frame);
  }, [isWhole, isCovered, drawn]);
  return useMemo(() => (isWhole ? entries : entries.slice(0, drawn)), [isWhole, entries, drawn]);
}
