import { crashReports } from '../../platform/crashReports';
import { FlagBaseUrl } from '../flags';
import { settings } from '../settings';
import { translate } from '../texts/translate';

export const REQUEST_LIMIT = 30_000; // ms
export const UPLOAD_LIMIT = 180_000; // ms

export interface Answer {
  status: number;
  /** the status is one of 200 to 299 */
  isOk: boolean;
  text: string;
}

/** Nothing came back: no connection, a connection lost on the way, or no answer in time. */
export class NoAnswer extends Error {
  constructor(readonly isLate: boolean) {
    super(translate('noInternetText'));
  }
}

/** Sends a request and reads its whole answer, whatever its status. */
export async function send(url: string, init?: RequestInit, limit = REQUEST_LIMIT) {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new NoAnswer(true));
      abort.abort();
    }, limit);
  });
  const answer = async (): Promise<Answer> => {
    try {
      const response = await fetch(url, { ...init, signal: abort.signal });
      return { status: response.status, isOk: response.ok, text: await response.text() };
    } catch {
      throw new NoAnswer(false);
    }
  };
  try {
    return await Promise.race([answer(), late]);
  } finally {
    clearTimeout(timer);
  }
}

/** From the first failure on, every request goes to the backup address. */
function backupOf(url: string): string {
  const [main = '', backup = ''] = FlagBaseUrl.list;
  FlagBaseUrl.setIndex(1);
  return url.replace(main, () => backup);
}

function reportServerError(url: string, status: number) {
  // The query holds tokens.
  const [path] = url.split('?');
  const message = `Error link: ${path} - status: ${status}`;
  crashReports.report(settings.services.crashReports, message);
}

interface Exchange<T> {
  init?: RequestInit;
  isGood: (answer: Answer) => boolean;
  /** Makes the result of an answer, or fails with what the caller is told. */
  read: (answer: Answer) => T;
  /** Sends the request once more, to the backup address; left out at the second attempt. */
  again?: (url: string) => Promise<T>;
  isReported?: boolean;
}

/** A request to the maker's server, which is reached at a main and at a backup address. */
export async function exchange<T>(url: string, request: Exchange<T>): Promise<T> {
  const { init, isGood, read, again, isReported = true } = request;
  let answer: Answer;
  try {
    answer = await send(url, init);
  } catch (error) {
    const backup = backupOf(url);
    // The server may still be at work on a form that it was slow to answer: it must not get it twice.
    const isUnsafe = init?.method === 'POST' && (error as NoAnswer).isLate;
    if (again && !isUnsafe) return again(backup);
    throw error;
  }
  if (isReported && answer.status >= 500) reportServerError(url, answer.status);
  if (isGood(answer)) return read(answer);
  const backup = backupOf(url);
  return again ? again(backup) : read(answer);
}
