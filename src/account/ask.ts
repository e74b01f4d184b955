import type { Reply } from '../app/records';
import { send } from '../app/server/exchange';
import { translate } from '../app/texts/translate';

/**
 * Sends a request whose refusal is an answer of its own, past the request client: there is no second attempt
 * at the backup address. Fails with a text for the person.
 */
export async function ask<T>(url: string, init?: RequestInit): Promise<Reply<T>> {
  const { text } = await send(url, init).catch(({ message }) => {
    throw message;
  });
  try {
    return JSON.parse(text);
  } catch {
    throw translate('error_load_data');
  }
}
