import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { changeDevice } from '../../device/changes';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import type { Frame } from '../../device/family';
import type { LockTimes } from '../../device/frames/lockWords';
import { type PassageMode, readPassageMode } from '../parts/passageMode';
import { type HeldOpen, noteUnfinished, settle, unfinished } from '../unfinished';

// When the maker's lock stands open for everybody. Its own word shows at once; the server keeps it for all phones,
// and hears it later when it is away.

const knownOf = (lock: DeviceRecord) => extraOf(lock).passageMode as LockTimes | undefined;
/** Undefined before the lock has told it. */
export function heldOpen(lock: DeviceRecord): PassageMode | undefined {
  const told = knownOf(lock);
  return told && readPassageMode(told);
}
const isSame = (a: LockTimes | undefined, b: LockTimes | undefined) =>
  JSON.stringify(a) === JSON.stringify(b);
const missedOf = ({ root_id }: DeviceRecord): HeldOpen | undefined =>
  unfinished('heldOpen').find(({ rootId }) => rootId === root_id);

/** Tells the server what it has missed. */
export async function shareHeldOpen(lock: DeviceRecord) {
  const missed = missedOf(lock);
  if (!missed) return;
  await changeDataExtra(lock, (extra) => {
    extra.passageMode = missed.passageMode;
  });
  await settle('heldOpen', missed);
}

/** The lock has said it. */
export async function hearHeldOpen(lock: DeviceRecord, { startTime, endTime, dow }: Frame) {
  const passageMode = { startTime, endTime, dow } as LockTimes;
  const missed = missedOf(lock);
  const known = knownOf(lock);
  if (!isSame(known, passageMode)) {
    const entry = { rootId: lock.root_id, passageMode, before: missed ? missed.before : known };
    const noted = noteUnfinished('heldOpen', entry);
    if (missed) void settle('heldOpen', missed);
    appStore.dispatch(
      changeDevice(lock, { data_extra: { ...extraOf(lock), passageMode: { ...passageMode } } }),
    );
    await noted;
  }
  await shareHeldOpen(lock).catch(() => {
    // It is tried again with the next link, and when the house is loaded.
  });
}

/** The server may still have the older word. */
export function completeHeldOpen(lock: DeviceRecord) {
  const missed = missedOf(lock);
  if (!missed) return;
  if (isSame(knownOf(lock), missed.before))
    lock.data_extra = { ...extraOf(lock), passageMode: missed.passageMode };
  else void settle('heldOpen', missed);
}
