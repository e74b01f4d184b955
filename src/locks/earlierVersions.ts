import { KEY_UNFINISHED_LOCKS } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { JobType } from '../app/outbox/job';
import { addJob } from '../app/outbox/outbox';
import type { DeviceRecord, Id, RoomRecord } from '../app/records';
import { currentHouse } from '../app/session';
import { getLocalStorage, removeText, setLocalStorage } from '../app/storage';
import type { LockTimes } from '../device/frames/lockMessages';
import { getTtlockLockIdByDevice } from '../device/helpers/locks';
import type { AddedCredential } from './credentials/credential';
import { deleteCredential, saveCredential } from './credentials/jobs';
import { type LockRef, refOf } from './parts/jobs';
import { saveReport } from './parts/reports';
import type { LockCredential } from './ttlock/access/accessMethods';
import { saveAccess } from './ttlock/access/jobs';
import { saveLockData } from './ttlock/lockData';
import { addPlatformLock, type NewLock } from './ttlock/setUp';

/** The format in which earlier versions of the app stored changes that a server had not received yet. */
interface StoredChanges {
  credentials: readonly (LockCredential & { lockId: number; method: number })[];
  lockData: readonly { lockId: number; lockData: string }[];
  newLocks: readonly (Omit<NewLock, 'houseId'> & { userId: Id })[];
  taught: readonly { rootId: string; credential: AddedCredential }[];
  forgotten: readonly { rootId: string; ids: Id[] }[];
  heldOpen: readonly { rootId: string; passageMode: LockTimes; before?: LockTimes }[];
}

/**
 * Moves the stored changes of the locks in these rooms to the outbox. Changes of other locks wait until their house is
 * loaded.
 */
export async function moveStoredChanges(rooms: readonly RoomRecord[]) {
  const stored = await getLocalStorage<Partial<StoredChanges>>(KEY_UNFINISHED_LOCKS);
  if (!stored) return;
  const devices = rooms.flatMap((room) => room.devices ?? []);
  const inHouse = (rootId: string) => devices.find(({ root_id }) => root_id === rootId);
  const inCloud = (lockId: number) =>
    devices.find((device) => equalVal(getTtlockLockIdByDevice(device), lockId));

  /** Adds a job for each entry whose lock is loaded. Returns the other entries. */
  const move = <E, D extends object>(
    entries: readonly E[] = [],
    lockOf: (entry: E) => DeviceRecord | undefined,
    type: JobType<D>,
    dataOf: (lock: LockRef, entry: E) => D,
  ): E[] =>
    entries.filter((entry) => {
      const lock = lockOf(entry);
      if (lock) void addJob(type, dataOf(refOf(lock), entry), { isRetry: true });
      return !lock;
    });

  const left: Partial<StoredChanges> = {
    credentials: move(
      stored.credentials,
      ({ lockId }) => inCloud(lockId),
      saveAccess,
      (lock, { lockId, method, ...credential }) => ({ lock, lockId, method, credential }),
    ),
    lockData: move(
      stored.lockData,
      ({ lockId }) => inCloud(lockId),
      saveLockData,
      (lock, entry) => ({ lock, ...entry }),
    ),
    taught: move(
      stored.taught,
      ({ rootId }) => inHouse(rootId),
      saveCredential,
      (lock, { credential }) => ({ lock, credential }),
    ),
    forgotten: move(
      stored.forgotten,
      ({ rootId }) => inHouse(rootId),
      deleteCredential,
      (lock, { ids }) => ({ lock, ids, name: '' }),
    ),
    heldOpen: move(
      stored.heldOpen,
      ({ rootId }) => inHouse(rootId),
      saveReport,
      (lock, { passageMode, before }) => ({
        lock,
        field: 'passageMode',
        value: passageMode,
        before,
      }),
    ),
  };
  const houseId = currentHouse()?.id ?? '';
  for (const { userId, ...lock } of stored.newLocks ?? [])
    void addJob(addPlatformLock, { ...lock, houseId }, { userId, isRetry: true });
  const isEmpty = Object.values(left).every((entries) => entries.length === 0);
  await (isEmpty ? removeText(KEY_UNFINISHED_LOCKS) : setLocalStorage(KEY_UNFINISHED_LOCKS, left));
}
