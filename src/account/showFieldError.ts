import { NoValidReplyError } from '../app/server/httpClient';

/**
 * Returns a `catch` handler that shows the server's reason for rejecting a value next to its field, and rethrows the
 * error. Connection problems don't mark the field.
 */
export const showFieldError =
  (mark: (text: string) => void) =>
  (error: unknown): never => {
    if (!(error instanceof NoValidReplyError)) mark(String(error));
    throw error;
  };
