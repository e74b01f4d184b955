import {
  KEY_BACKGROUND_DATA,
  KEY_BACKGROUND_DATA_CLONE,
  KEY_CHOICES_OF_USER,
  KEY_COLLECTION_SUGGEST_AUTO,
  KEY_COLLECTION_SUGGEST_PRESS,
  KEY_DATA_BIOMETRIC,
  KEY_DATA_HINT_SDOOR,
  KEY_LIST_OPTIMAL_ELECTRIC_BY_HOUSE,
  KEY_SESSION_CHAT_BOT,
  KEY_SETTING_CAMERA_MULTIPLE_VIEW,
} from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { Id, UserRecord } from '../app/records';
import { restoreBackground } from '../app/savedSettings';
import { currentUser } from '../app/session';
import {
  getLocalStorage,
  getText,
  removeText,
  setLocalStorage,
  setText,
  storedKeys,
} from '../app/storage';
import { isUserDemo } from '../device/rights/rights';

// Only the phone knows some of the user's choices, such as the picture of the home screen, and which conversation with the
// assistant is theirs. A sign-out puts all this aside, encrypted, so that the next user doesn't get it. It returns when its
// user signs in again.

/** What the storage keys of these choices start with; some end with the id of a house or user. */
const CHOICES = [
  KEY_BACKGROUND_DATA,
  KEY_BACKGROUND_DATA_CLONE,
  KEY_COLLECTION_SUGGEST_AUTO,
  KEY_COLLECTION_SUGGEST_PRESS,
  KEY_DATA_BIOMETRIC,
  KEY_DATA_HINT_SDOOR,
  KEY_LIST_OPTIMAL_ELECTRIC_BY_HOUSE(''),
  KEY_SESSION_CHAT_BOT,
  KEY_SETTING_CAMERA_MULTIPLE_VIEW,
];
const isChoice = (key: string) => CHOICES.some((start) => key.startsWith(start));
const storedChoices = async () => (await storedKeys()).filter(isChoice);
const keyOf = (userId: Id) => KEY_CHOICES_OF_USER + userId;

/** Call this at a sign-out, before the user's data are deleted. */
export async function putChoicesAside(user: UserRecord | null) {
  // Everyone who tries the app shares the demo account.
  if (!user || isUserDemo(user)) return;
  const keys = await storedChoices();
  const texts = await Promise.all(keys.map(async (key) => [key, await getText(key)] as const));
  const known = texts.filter(([, text]) => text !== null);
  if (known.length > 0) await setLocalStorage(keyOf(user.id), Object.fromEntries(known));
  else await removeText(keyOf(user.id));
}

/** Call this at a sign-in, before the features load what the phone has stored. */
export async function restoreChoices({ id }: UserRecord) {
  const texts = await getLocalStorage<Record<string, string>>(keyOf(id));
  if (!texts) return;
  await Promise.all(Object.entries(texts).map(([key, text]) => setText(key, text)));
  await restoreBackground();
}

/** Deletes the choices of a user whose account was deleted. They may still be signed in. */
export async function forgetChoices(userId: Id) {
  const current = equalVal(userId, currentUser()?.id) ? await storedChoices() : [];
  await Promise.all([keyOf(userId), ...current].map(removeText));
}
