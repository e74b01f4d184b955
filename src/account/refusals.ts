import { Unanswered } from '../app/server/exchange';
import { translate } from '../app/texts/translate';

/** Whether a request failed without a readable answer, which then says nothing about what was entered. */
export const isOutage = (error: unknown) =>
  error instanceof Unanswered ||
  [translate('noInternetText'), translate('error_load_data')].includes(String(error));

/** To catch a failed request with: shows beside the field why the server has refused what was entered. */
export const markRefusal =
  (mark: (text: string) => void) =>
  (error: unknown): never => {
    if (!isOutage(error)) mark(String(error));
    throw error;
  };
