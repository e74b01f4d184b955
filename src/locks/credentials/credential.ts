import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { Secure } from '../../app/secure';
import type { TextKey } from '../../app/texts/translate';
import { SmartLockCmd } from '../slock/SmartLockCmd';
import { unfinished } from '../unfinished';

/** What opens a lock, as the server keeps it. The lock itself has it too: `unlock_id` is its number there. */
export interface UnlockCredential {
  id: Id;
  unlock_method: string;
  unlock_id: string;
  /** empty for a one-time code that nobody has been given */
  name: string;
  /** the digits, sealed with the lock's key */
  password?: string;
  /** lifetime */
  unlock_type: string;
  /** "1" while the lock still takes it */
  status?: string;
  card_id?: string;
  /** JSON text; see `period.ts` */
  limit_time: string;
  timecreate?: string;
  timeupdate?: string;
  /** the lock takes it, and the server does not know yet */
  isUnsaved?: boolean;
}

export type AddedCredential = Omit<UnlockCredential, 'id' | 'timecreate' | 'timeupdate'>;

type ListName = 'password' | 'nfc' | 'finger' | 'oncePswUsed';
export type CredentialLists = Partial<Record<ListName, UnlockCredential[]>>;

export const {
  METHOD_UNLOCK_FINGERPRINT: FINGERPRINT,
  METHOD_UNLOCK_NFC: CARD,
  METHOD_UNLOCK_PSW: PASSWORD,
  METHOD_UNLOCK_PSW_ONLY_ONE: ONE_TIME,
} = SmartLockCmd;

export interface Method {
  /** member of the lists */
  list: ListName;
  text: TextKey;
  /** when the lock does not learn it, or knows it already */
  failed: TextKey;
  exists: TextKey;
}

const methods: Record<number, Method> = {
  [FINGERPRINT]: {
    list: 'finger',
    text: 'slock.fingerprint',
    failed: 'slock.fingerprintFailed',
    exists: 'slock.fingerprintAlreadyExists',
  },
  [CARD]: {
    list: 'nfc',
    text: 'slock.nfc',
    failed: 'slock.nfcFailed',
    exists: 'slock.nfcTagAlreadyExists',
  },
  [PASSWORD]: {
    list: 'password',
    text: 'RIVOLock.passcode',
    failed: 'slock.passwordFailed',
    exists: 'slock.passwordAlreadyExists',
  },
  [ONE_TIME]: {
    list: 'oncePswUsed',
    text: 'slock.pswOnce',
    failed: 'slock.passwordFailed',
    exists: 'slock.passwordAlreadyExists',
  },
};

export const methodOf = (code: unknown): Method | undefined => methods[Number(code)];

/** What opens the lock in one way: as the server lists it, and what it has not heard of yet. */
export function credentialsOf(lock: DeviceRecord, method: number): readonly UnlockCredential[] {
  const list = methodOf(method)?.list;
  const listed = (list && lock.dataSvxLock?.[list]) ?? [];
  const isOfLock = ({ rootId }: { rootId: string }) => rootId === lock.root_id;
  const forgotten = new Set(
    unfinished('forgotten')
      .filter(isOfLock)
      .flatMap(({ ids }) => ids.map(String)),
  );
  const taught = unfinished('taught')
    .filter((one) => isOfLock(one) && equalVal(one.credential.unlock_method, method))
    .map(({ credential }) => ({
      ...credential,
      ...{ id: `in lock ${credential.unlock_id}`, isUnsaved: true },
    }));
  const isReplaced = ({ unlock_id }: UnlockCredential) =>
    taught.some((one) => equalVal(one.unlock_id, unlock_id));
  return [...listed.filter((one) => !forgotten.has(String(one.id)) && !isReplaced(one)), ...taught];
}

export const sealDigits = (lock: DeviceRecord, digits = ''): string =>
  digits && Secure.base64EncryptByDevicesId(digits, lock.root_id);

/** The digits of a credential: none for fingers and cards, "--" when they cannot be read. */
export function digitsOf(lock: DeviceRecord, { password }: UnlockCredential): string {
  if (!password) return '';
  try {
    return Secure.decryptByIdBase64Data(lock.root_id, password);
  } catch {
    return '--';
  }
}

/** `status` of one-time codes: the lock takes it, or has taken it once */
export const VALID = '1';
export const USED = '0';
export const isUsed = ({ status }: UnlockCredential): boolean => status !== VALID;
