import { useEffect, useEffectEvent, useId } from 'react';

/**
 * Who asks, for the parameters of a screen on which people choose something: these are data and hold no functions.
 * The screen gives the choice back with `answer`.
 */
// biome-ignore lint/suspicious/noExplicitAny: each family types its own choices
export type Asker<Choice = any> = string & { readonly takes?: (choice: Choice) => void };

const asking = new Map<string, (choice: unknown) => void>();

/** `take` is given what was chosen, for as long as the one who asks is on screen or below. */
export function useAsker<Choice>(take: (choice: Choice) => void): Asker<Choice> {
  const id = useId();
  const takeNow = useEffectEvent((choice: unknown) => take(choice as Choice));
  useEffect(() => {
    asking.set(id, (choice) => takeNow(choice));
    return () => void asking.delete(id);
  }, [id]);
  return id;
}

export const answer = <Choice>(asker: Asker<Choice>, choice: Choice) => asking.get(asker)?.(choice);
