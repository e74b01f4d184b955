import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import { type TextKey, translate } from '../app/texts/translate';

const SHORTEST = 8;
/** A letter, a digit, and a character that is neither; no underscore. */
const STRONG = /^(?=.*[A-Za-z])(?=.*\d)(?=.*[^A-Za-z\d])([A-Za-z\d]|\W)+$/;

/** What is wrong with a new password, or nothing. */
export function passwordFault(password: string): TextKey | undefined {
  if (password.trim().length < SHORTEST) return 'errorPassLength';
  if (!STRONG.test(password)) return 'errorPassStrength';
  return undefined;
}

/** Tells the first fault of a form; one against the rules of passwords is only a warning. */
export function tellFault(text: string) {
  const isRule = text === translate('errorPassLength') || text === translate('errorPassStrength');
  if (isRule) flashMessageShowWarning(text);
  else flashMessageShowError(text);
}
