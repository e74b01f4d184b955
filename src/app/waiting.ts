/** Gives what the promise gives, or the other value when it fails or takes longer than `limit` ms. */
export function within<T, U>(promise: Promise<T>, limit: number, otherwise: U): Promise<T | U> {
  return new Promise((ready) => {
    const timer = setTimeout(() => ready(otherwise), limit);
    const end = (value: T | U) => {
      clearTimeout(timer);
      ready(value);
    };
    promise.then(end, () => end(otherwise));
  });
}

export const pause = (ms: number) => new Promise<void>((ready) => setTimeout(ready, ms));

/** Ends a piece of long work: before the next one the app hears taps and draws what has changed. */
export const nextPiece = () => pause(0);

/** Gives a function that runs what it is given one after the other, also after a failure. */
export function oneByOne() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(act: () => Promise<T>): Promise<T> => {
    const result = last.then(act);
    last = result.catch(() => {});
    return result;
  };
}

/** Looks at once, and twice more, because what was just shared, added or asked for may still be on its way. */
export async function lookFor<T>(look: () => T | null, delay: number): Promise<T | null> {
  for (const wait of [0, delay, 2 * delay]) {
    if (wait) await pause(wait);
    const found = look();
    if (found) return found;
  }
  return null;
}
