import { sleep } from './app/helpers/async';

/** ms; a busy machine takes many times as long as an idle one. */
const TIMEOUT = 60_000;

/** Waits for a condition in tests with real time. `progress` is shown after a timeout. */
export async function until(isTrue: () => unknown, progress: readonly string[] = []) {
  const start = performance.now();
  while (!isTrue()) {
    if (performance.now() - start > TIMEOUT)
      throw new Error(`still waiting for ${isTrue}; progress: ${progress}`);
    await sleep(5);
  }
}
