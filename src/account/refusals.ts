import { Unheard } from '../app/server/exchange';

/**
 * To catch a failed request with: shows beside the field why the server has refused what was entered. One that was
 * not heard says nothing about that.
 */
export const markRefusal =
  (mark: (text: string) => void) =>
  (error: unknown): never => {
    if (!(error instanceof Unheard)) mark(String(error));
    throw error;
  };
