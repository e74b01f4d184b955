import { sleep } from '../helpers/async';

/** ms; a slow server may still be processing a request this long after it was sent */
export const PROCESSING_TIME = 13_000;

/**
 * Looks for the result of a request that was sent at `sentAt` (ms since 1970), perhaps before the app was closed. If a
 * slow server may still be processing the request, looks again every `interval` ms, for up to `limit` ms.
 */
export async function findProcessed<T>(
  sentAt: number | undefined,
  find: () => Promise<T | undefined>,
  limit = PROCESSING_TIME,
  interval = limit,
): Promise<T | undefined> {
  // If the phone's clock was set back, the time is too long.
  let rest = Math.min((sentAt ?? 0) + limit - Date.now(), limit);
  for (;;) {
    const found = await find();
    if (found || rest <= 0) return found;
    await sleep(Math.min(rest, interval));
    rest -= interval;
  }
}
