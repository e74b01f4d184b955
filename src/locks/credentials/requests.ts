import type { DeviceRecord, Id, Reply } from '../../app/records';
import { type Params, RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { myToken } from '../../app/session';
import { appStore } from '../../app/store';
import { changeDevice } from '../../device/changes';
import { settle, unfinished } from '../unfinished';
import type { AddedCredential, CredentialLists, UnlockCredential } from './credential';

// What the server keeps of those who may open a lock.

const post = <T = unknown>(url: string, lock: DeviceRecord, fields: Params): Promise<Reply<T>> =>
  RequestClient.asUser(url, {
    device_id: lock.id,
    ...fields,
  });

/** Takes the place of the one that had the same number in the lock. */
export const addDataUnlock = (lock: DeviceRecord, credential: AddedCredential) =>
  post<UnlockCredential>(ApiUrlTable.addDataUnLock(), lock, { ...credential });

/** All that there is of one method, in place of what the server knew of it. */
export const addArrDataUnlock = (
  lock: DeviceRecord,
  unlock_method: number,
  list: AddedCredential[],
) => post(ApiUrlTable.addArrayDataUnLock(), lock, { unlock_method, data: JSON.stringify(list) });

export const deleteArrData = (lock: DeviceRecord, ids: Id[]) =>
  post(ApiUrlTable.deleteArrData(), lock, { arr_id: JSON.stringify(ids) });

/** Tells the server what the lock has learned and forgotten while nobody reached it. */
async function tellMissed(lock: DeviceRecord) {
  const isOfLock = ({ rootId }: { rootId: string }) => rootId === lock.root_id;
  for (const entry of unfinished('forgotten').filter(isOfLock)) {
    await deleteArrData(lock, entry.ids);
    await settle('forgotten', entry);
  }
  for (const entry of unfinished('taught').filter(isOfLock)) {
    await addDataUnlock(lock, entry.credential);
    await settle('taught', entry);
  }
}

/** Loads the lists of a lock. */
export async function getDataUnlock(lock: DeviceRecord) {
  // What the server does not take now stays in the lists all the same.
  await tellMissed(lock).catch(() => {});
  const url = ApiUrlTable.getDataUnlock(myToken(), lock.id);
  const { data } = await RequestClient.get<CredentialLists>(url);
  appStore.dispatch(changeDevice(lock, { dataSvxLock: data ?? {} }));
}
