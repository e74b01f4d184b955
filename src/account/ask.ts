import type { Reply } from '../app/records';
import { send, Unreadable, withReadData } from '../app/server/exchange';
import { hearServerTime } from '../app/time';

/**
 * Sends a request whose refusal is an answer of its own, past the request client: there is no second attempt
 * at the backup address. Fails with `Unheard`, which shows as a text.
 */
export async function ask<T>(url: string, init?: RequestInit): Promise<Reply<T>> {
  const { text, date } = await send(url, init);
  // The app asks on every return to it: whoever has turned the phone's clock meanwhile gains nothing.
  hearServerTime(date);
  try {
    return withReadData(url, JSON.parse(text));
  } catch {
    throw new Unreadable();
  }
}
