import { type TextKey, translate } from '../texts/translate';

/** What a failure means for the change that failed. */
export type Failure =
  /** The server, a device, another cloud or the app has said no. Repeating the change won't help. */
  | 'refused'
  /** The thing doesn't exist, or no longer. If it was to be deleted, that counts as done. */
  | 'gone'
  /** The session has ended. Changes wait for the next sign-in. */
  | 'signedOut'
  /** No result. A retry may help, and does no harm. */
  | 'temporary'
  /** The change may have been made. Look at the result before you repeat it. */
  | 'unknown'
  /** The user has cancelled the change or already knows the reason. Show nothing. */
  | 'handled';

/** `errorCode` of failures that have no other code */
export const OTHER_ERROR = 4;

/** A button in a banner that helps with the reported problem. */
export interface NextStep {
  text: string;
  onPress: () => void;
}

interface Details {
  /** The server's code. Without one: 1 no internet, 2 server not reachable, 3 invalid reply, 4 other. */
  errorCode?: number | string;
  /** The key of the text, if the app has chosen it. Decides which button the banner gets. */
  key?: TextKey;
  cause?: unknown;
}

/**
 * An expected failure, with a text for the user. The app throws nothing else: every `TypeError` and `ReferenceError` is
 * a bug.
 */
export class AppError extends Error {
  readonly errorCode: number | string;
  readonly key?: TextKey;
  /** Solves the problem. The banner offers this instead of trying again. */
  step?: NextStep;
  constructor(
    readonly is: Failure,
    message = '',
    { errorCode = OTHER_ERROR, key, cause }: Details = {},
  ) {
    super(message, { cause });
    this.errorCode = errorCode;
    this.key = key;
  }
  override toString = () => this.message;
}

const withText =
  (is: Failure) =>
  (key: TextKey, params?: Record<string, unknown>, errorCode?: number | string): AppError =>
    new AppError(is, translate(key, params), { key, errorCode });

export const refused = withText('refused');
export const gone = withText('gone');
export const temporary = withText('temporary');
export const unknown = withText('unknown');

/** What a failure means; undefined for bugs and for errors of the phone. */
export const failureOf = (error: unknown): Failure | undefined =>
  error instanceof AppError ? error.is : undefined;

/** Whether a retry won't help. */
export const isRefusal = (error: unknown): error is AppError =>
  ['refused', 'gone'].includes(failureOf(error) ?? '');

/** For `catch`: a refusal counts as success. */
export function allowRefusal(error: unknown): undefined {
  if (!isRefusal(error)) throw error;
}

/** The text of anything thrown. Errors that have no text for the user start with their type. */
export function messageOf(error: unknown): string {
  if (typeof error !== 'object' || error === null) return String(error ?? '');
  const { message, errorCode } = error as { message?: unknown; errorCode?: unknown };
  const isPlainError = error instanceof Error && errorCode === undefined;
  return typeof message === 'string' && !isPlainError ? message : String(error);
}

/** Like `messageOf`, but replaces the technical texts of failed requests with one for the user. */
export function errorText(error: unknown): string {
  const text = messageOf(error);
  // Each JavaScript engine words the error for a reply that is not JSON differently.
  const isTechnical = /JSON|Unexpected (token|end|character)|^HTTP error/.test(text);
  return isTechnical ? translate('error_load_data') : text;
}
