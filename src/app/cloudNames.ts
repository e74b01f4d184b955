import type { UserRecord } from './records';
import { md5Hex } from './secure';

/**
 * The accounts under which a user is known in the clouds of the cameras and of the locks. Both clouds have
 * accounts for all users already, so their names and passwords keep this form.
 */

type User = UserRecord | null | undefined;

/** Accounts made later are named after the user's id alone, which no new phone number changes. */
export function hasSupportAccountByUserIdForTTlock(userExtra: unknown): boolean {
  try {
    return !!JSON.parse(String(userExtra)).isSupportAccountByUserIdForTTlock;
  } catch {
    return false;
  }
}

const phoneTail = (phone = '') => phone.slice(-5).padStart(5, '0');
const nameOf = ({ id, phone, user_extra }: UserRecord) =>
  hasSupportAccountByUserIdForTTlock(user_extra)
    ? `Sovelanzq${id}`
    : `Sovelan${phoneTail(phone)}${id}`;

export function getUsernameVizoCamera(user: User): string {
  if (!user) return '';
  return user.phone || hasSupportAccountByUserIdForTTlock(user.user_extra)
    ? nameOf(user)
    : `${user.id}${(user.email ?? '').replace(/[^A-Za-z0-9]/g, '')}`;
}

/** The name with which an account of the locks' cloud is made. */
export const getUsernameTTlock = (user: User): string => (user ? nameOf(user) : '');
/** The same with the company's part, which the cloud puts before it: the person signs in with it. */
export const getUsernameTTlockWithCodeCompany = (user: User): string =>
  user ? `qpkrx_${nameOf(user)}` : '';

export const getPasswordVizoCameraByUsername = md5Hex;
/** Of the user's name in the cameras' cloud: one password opens both. */
export const getPswTTlockByUsernameWithoutCodeCompany = md5Hex;
