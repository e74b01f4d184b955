import { KEY_SHARED_USERS, KEY_SHARED_USERS_DOOR_DEVICE } from '../app/constants/storageKeys';
import { checkValidateEmail, formatPhone, isTextEmpty } from '../app/helpers/values';
import type { UserRecord } from '../app/records';
import { getLocalStorage, setLocalStorage } from '../app/storage';

/** Somebody with whom the user has shared before. */
export interface SharedUserEntry {
  /** when it was, in ms; not his id on the server */
  id: number;
  name: string;
  phone: string;
  email: string;
  avatar: string;
  sharedAt: string;
}

/** Newest first. Who has an e-mail address stands among the latter, whatever else he has. */
export interface SharedUsers {
  phoneUsers: SharedUserEntry[];
  emailUsers: SharedUserEntry[];
}

/** To whom something is given: the one field that the server is sent, and whose account it is, if known. */
export interface Recipient {
  field: { phone: string } | { email: string };
  account?: UserRecord;
}

/** Numbers are national ones, as the server knows them: "+84 912..." and "84912..." are "0912...". */
export const _getPhoneNonCode = (phone: string) => formatPhone(phone).replace('+84', '0');
export const phoneOfContact = (phone: string) => formatPhone(phone).replace(/^\+?84/, '0');

export const isValidPhoneNumber = (phone: string) => /^\d*[1-9]\d*$/.test(phone.trim());

/** Is the text long enough to name somebody? */
export const canLookUp = (text: string, isPhone: boolean) =>
  isPhone ? text.length >= 10 && text.length <= 15 : checkValidateEmail(text.trim());

export const recipientField = (text: string, isPhone: boolean): Recipient['field'] =>
  isPhone ? { phone: _getPhoneNonCode(text) } : { email: text.trim() };

/** how many are offered */
export const MOST = 4;
const nobody: SharedUsers = { phoneUsers: [], emailUsers: [] };

export async function readSharedUsers(key: string): Promise<SharedUsers> {
  const known = await getLocalStorage<Partial<SharedUsers>>(key);
  return { phoneUsers: known?.phoneUsers ?? [], emailUsers: known?.emailUsers ?? [] };
}

type Named = Partial<Pick<UserRecord, 'name' | 'phone' | 'email' | 'avatar'>>;

export function sharedUserEntry(user: Named): SharedUserEntry {
  const { phone, email, avatar } = {
    phone: user.phone ?? '',
    email: user.email ?? '',
    avatar: user.avatar ?? '',
  };
  const now = new Date();
  return {
    ...{ id: now.getTime(), name: user.name || phone || email, phone, email, avatar },
    sharedAt: now.toISOString(),
  };
}

/** Puts somebody first among those that are offered the next time. */
export async function saveSharedUserToStorage(key: string, user: Named): Promise<SharedUsers> {
  const entry = sharedUserEntry(user);
  const { phone, email } = entry;
  const users = await readSharedUsers(key).catch(() => nobody);
  const isByPhone = !isTextEmpty(phone) && isTextEmpty(email);
  const others = isByPhone
    ? users.phoneUsers.filter((other) => other.phone !== phone)
    : users.emailUsers.filter((other) => other.email !== email);
  const list = [entry, ...others].slice(0, MOST);
  const next = { ...users, [isByPhone ? 'phoneUsers' : 'emailUsers']: list };
  await setLocalStorage(key, next);
  return next;
}

/** Keeps those whom a form offers again. */
export interface Memory {
  read: () => Promise<SharedUsers>;
  save: (user: UserRecord) => Promise<SharedUsers>;
}
const memoryUnder = (key: string): Memory => ({
  read: () => readSharedUsers(key),
  save: (user) => saveSharedUserToStorage(key, user),
});
export const sharedUsers = memoryUnder(KEY_SHARED_USERS);
export const sharedUsersOfDoors = memoryUnder(KEY_SHARED_USERS_DOOR_DEVICE);

/** Those that can be offered while a phone number, or an e-mail address, is asked for. */
export const suggestedUsers = ({ phoneUsers, emailUsers }: SharedUsers, isPhone: boolean) =>
  isPhone
    ? phoneUsers.filter(({ phone }) => phone.trim())
    : emailUsers.filter(({ email }) => email.trim());
