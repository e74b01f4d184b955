import { crashReports } from '../../platform/crashReports';
import { FlagBaseUrl, FlagGlobal } from '../flags';
import { settings } from '../settings';
import { translate } from '../texts/translate';
import { hearServerTime } from '../time';
import { readData } from './read';
import { isSentOnce } from './urls';

export const REQUEST_LIMIT = 30_000; // ms
export const UPLOAD_LIMIT = 180_000; // ms

export interface Answer {
  status: number;
  /** the status is one of 200 to 299 */
  isOk: boolean;
  text: string;
  /** when the server has sent it, by its clock */
  date?: string | null;
}

/** The server has refused nothing: it was not heard, or not understood. Its text is for the person. */
export class Unheard extends Error {
  override toString = () => this.message;
}

/** Nothing came back: no connection, a connection lost on the way, or no answer in time. */
export class NoAnswer extends Unheard {
  constructor() {
    super(translate('noInternetText'));
  }
}

/** The answer is none of the server's records: a page, or the piece of one. */
export class Unreadable extends Unheard {
  constructor(message = translate('error_load_data')) {
    super(message);
  }
}

/** Something that is sent once has gone out, and nobody has said what became of it. */
export class Unanswered extends Unheard {
  readonly errorCode = 2;
  constructor() {
    super(translate('noAnswerLookFirst'));
  }
}

/** Sends a request and reads its whole answer, whatever its status. */
export async function send(url: string, init?: RequestInit, limit = REQUEST_LIMIT) {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new NoAnswer());
      abort.abort();
    }, limit);
  });
  const answer = async (): Promise<Answer> => {
    try {
      const response = await fetch(url, { ...init, signal: abort.signal });
      const date = response.headers?.get('date');
      return { status: response.status, isOk: response.ok, text: await response.text(), date };
    } catch {
      throw new NoAnswer();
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

/** from this status on the server itself has failed */
export const SERVER_ERROR = 500;

interface Exchange<T> {
  init?: RequestInit;
  isGood: (answer: Answer) => boolean;
  /** Makes the result of an answer, or fails with what the caller is told. */
  read: (answer: Answer) => T;
  /** Sends the request once more, to the backup address; left out at the second attempt. */
  again?: (url: string) => Promise<T>;
  isReported?: boolean;
}

/** What the phone knows: without a network nothing has left it. */
const isOffline = () => FlagGlobal.netInfo?.type === 'none';

/**
 * Runs a request. One that is sent once fails with `Unanswered` when it may have arrived without a word of the
 * server on what it did.
 */
export async function settle<T>(url: string, request: () => Promise<T>): Promise<T> {
  const wasOffline = isOffline();
  try {
    return await request();
  } catch (error) {
    const isOpen = error instanceof Unreadable || error instanceof NoAnswer;
    if (isOpen && isSentOnce(url) && !(wasOffline && isOffline())) throw new Unanswered();
    throw error;
  }
}

/** The reply without what is damaged in its data. */
export function withReadData<T>(url: string, reply: T): T {
  const sent = reply as { data?: unknown } | null;
  if (sent && typeof sent === 'object' && sent.data) sent.data = readData(url, sent.data);
  return reply;
}

/**
 * A request to the maker's server, which is reached at a main and at a backup address. What may be asked again
 * is asked at the backup when the main address fails. What is sent once goes there only when it was turned away.
 */
export async function exchange<T>(url: string, request: Exchange<T>): Promise<T> {
  const { init, isGood, read, again, isReported = true } = request;
  const isOnce = isSentOnce(url);
  let answer: Answer;
  try {
    answer = await settle(url, () => send(url, init));
  } catch (error) {
    const backup = backupOf(url);
    if (again && !isOnce) return again(backup);
    throw error;
  }
  const isBroken = answer.status >= SERVER_ERROR;
  if (!isBroken) hearServerTime(answer.date);
  if (isReported && isBroken) reportServerError(url, answer.status);
  if (isGood(answer)) return settle(url, async () => withReadData(url, read(answer)));
  const backup = backupOf(url);
  if (isOnce && isBroken) throw new Unanswered();
  return again ? again(backup) : read(answer);
}
