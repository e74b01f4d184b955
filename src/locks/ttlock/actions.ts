import { ROOT_TYPE_SMART_RIVOLOCK } from '../../app/constants/kinds';
import type { Id, UserRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentHouse, currentUser } from '../../app/session';
import { serverNow } from '../../app/time';
import type { TTlockLockData } from '../../device/helpers/locks';
import { addDeviceRootWithData } from '../../device/requests';
import { getTopicPubByTopicSub, getTopicSub } from '../../device/topics';
import type { LockCloudForms } from '../../platform/lockSdk/forms';
import { TTlockAPIs_ } from './TTlockAPIs';

/**
 * What the lock cloud is asked for. Whatever changes a lock is done on the lock first, over Bluetooth
 * (`platform/lockSdk`): the cloud only notes it.
 */

const ask = TTlockAPIs_.callApiWithToken;
const listOf = async <T>(reply: Promise<Record<string, unknown>>) =>
  ((await reply).list ?? []) as T[];
type Form<P extends keyof LockCloudForms> = LockCloudForms[P];

/** What all credentials have in the cloud's lists. 0 and 0 hold for ever. */
interface CloudCredential {
  startDate: number;
  endDate: number;
}
interface WithDays {
  /** days of the week with minutes, as a list or its JSON text */
  cyclicConfig?: unknown;
}

// The lock itself

export const controlTTlockRemote = (lockId: Id) => ask('v3/lock/unlock', { lockId });
export const deleteTtlockDeviceFromTTlockServer = (lockId: Id) => ask('v3/lock/delete', { lockId });
/** Makes a lock known that the SDK has just taken into use. */
export const ttlockInitialize = async (lockName: string, lockData: string) =>
  (await ask('v3/lock/initialize', { lockName, lockData })) as { lockId: number; keyId: number };
export const updateLockDataRivoLock = (lockId: Id, lockData: string) =>
  ask('v3/lock/updateLockData', { lockId, lockData });
export const updateSettingRivoLock = (
  lockId: Id,
  type: number,
  value: number,
  changeType: number,
) => ask('v3/lock/updateSetting', { lockId, type, value, changeType });

// Passcodes

interface CloudPasscode extends CloudCredential {
  keyboardPwdId: Id;
  keyboardPwd: string;
  keyboardPwdName: string;
  keyboardPwdType: number;
}
/** Gives a passcode that the cloud has made; the lock knows it without being told. */
export const keyboardPwdGetRandomTTlock = async (
  lockId: Id,
  startDate = serverNow(),
  endDate: number | null,
  keyboardPwdType: number,
  keyboardPwdName: string,
) => {
  const form = { startDate, lockId, keyboardPwdType, keyboardPwdName };
  const reply = await ask('v3/keyboardPwd/get', endDate ? { ...form, endDate } : form);
  return String(reply.keyboardPwd);
};
export const keyboardPwdCustomAddTTlock = (form: Omit<Form<'v3/keyboardPwd/add'>, 'addType'>) =>
  ask('v3/keyboardPwd/add', { ...form, addType: 1 });
export const listKeyboardPwdTTlock = (lockId: Id) =>
  listOf<CloudPasscode>(ask('v3/lock/listKeyboardPwd', { lockId }));
export const keyboardPwdDeleteTTlock = (lockId: Id, keyboardPwdId: Id) =>
  ask('v3/keyboardPwd/delete', { lockId, keyboardPwdId, deleteType: 1 });

// Cards and fingerprints

interface CloudCard extends CloudCredential, WithDays {
  cardId: Id;
  cardNumber: string;
  cardName: string;
  cardType: number;
}
export const addForReversedCardNumberTTlock = (
  form: Omit<Form<'v3/identityCard/add'>, 'addType' | 'nickName'>,
) => ask('v3/identityCard/add', { ...form, addType: 1, nickName: form.cardName });
export const identityCardListTTlock = (lockId: Id) =>
  listOf<CloudCard>(ask('v3/identityCard/list', { lockId }));
export const identityCardDeleteTTlock = (lockId: Id, cardId: Id) =>
  ask('v3/identityCard/delete', { lockId, cardId, deleteType: 1 });

interface CloudFingerprint extends CloudCredential, WithDays {
  fingerprintId: Id;
  fingerprintNumber: string;
  fingerprintName: string;
  fingerprintType: number;
}
export const addFingerprintRTTlock = (form: Form<'v3/fingerprint/add'>) =>
  ask('v3/fingerprint/add', form);
export const listTtlockFingerprint = (lockId: Id) =>
  listOf<CloudFingerprint>(ask('v3/fingerprint/list', { lockId }));
export const deleteFingerprintTtlock = (lockId: Id, fingerprintId: Id) =>
  ask('v3/fingerprint/delete', { lockId, fingerprintId, deleteType: 1 });

// Passage mode

export interface CloudPassageMode {
  passageMode: number;
  isAllDay: number;
  weekDays: number[];
  startDate: number;
  endDate: number;
}
/** Start and end are minutes of the day; without them it holds all day. */
export const configPassageModeTTlock = (
  lockId: Id,
  period: { weekDays: number[]; start?: number; end?: number } | null,
  type = 2,
) => {
  if (!period) return ask('v3/lock/configPassageMode', { lockId, passageMode: 2, type });
  const { weekDays, start, end } = period;
  const isAllDay = start === undefined || end === undefined;
  return ask('v3/lock/configPassageMode', {
    ...{ lockId, passageMode: 1, type, isAllDay: isAllDay ? 1 : 0 },
    weekDays: JSON.stringify(weekDays),
    ...(!isAllDay && { endDate: end, startDate: start }),
  });
};
export const getPassageModeConfigTTlock = async (lockId: Id) =>
  (await ask('v3/lock/getPassageModeConfig', { lockId })) as unknown as CloudPassageMode;

// Electronic keys of other people

/** The key with which somebody opens a lock that is shared with him. */
export interface ElectronicKey {
  keyId: Id;
  lockId: Id;
  lockData?: string;
  [member: string]: unknown;
}
/** Gives the id of the key, without which nobody can take it back. */
export const ekeySendTTlock = async (
  lockId: Id,
  receiverUsername: string,
  keyName: string,
  startDate: number,
  endDate: number,
) => {
  const reply = await ask('v3/key/send', {
    ...{ lockId, receiverUsername, keyName, startDate, endDate },
    ...{ createUser: 0, remarks: 'Sovelan Share smartlock', remoteEnable: 1 },
  });
  return reply.keyId as Id;
};
export const listEkeyTTlock = () => listOf<ElectronicKey>(ask('v3/key/list', {}));
export const deleteEkeyTTlock = (keyId: Id) => ask('v3/key/delete', { keyId });

// Accounts. The maker's server notes who has one.

const noteAccount = (person: { phone?: string; email?: string }) =>
  RequestClient.asUser(ApiUrlTable.urlHasLockAccount(), {
    phone: person.phone ?? '',
    email: person.email ?? '',
  });

export async function registerAccountTTlock(user: UserRecord) {
  // One that cannot be made now is made at the first login.
  await TTlockAPIs_.register(user).catch(() => {});
  await noteAccount(user);
}
/** The same for somebody with whom a lock is shared. He needs the account at once. */
export async function registerAccountTTlockWithAsyncByAccShare(person: UserRecord) {
  await TTlockAPIs_.register(person);
  await noteAccount(person);
}

/** Registers a lock on the maker's server, for the current house; the reply holds its records. */
export function addTTlockToServerSovelan(
  name: string,
  root_id: string,
  { lockData, lockId, keyId }: TTlockLockData,
) {
  const type = ROOT_TYPE_SMART_RIVOLOCK;
  const topicsub = getTopicSub(currentUser()?.id ?? '', root_id);
  return addDeviceRootWithData({
    ...{ name, type, home_id: currentHouse()?.id ?? '', topicsub },
    topicpub: getTopicPubByTopicSub(topicsub),
    root_id,
    data_extra: JSON.stringify({ ttlock_data: { lockData, type, lockId, keyId } }),
  });
}
