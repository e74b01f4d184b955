import { convertToMACAddress } from '../../app/helpers/bytes';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { writeMoment } from '../../app/written';
import { extraOf } from '../../device/extraOf';
import { getMacBleSvxSlock } from '../../device/helpers/bluetoothNames';
import { getDeviceListByRootID } from '../../device/lookup';
import type { CredentialLists } from '../credentials/credential';

declare module '../../app/records' {
  interface DeviceRecord {
    /** locks: when `value` was said, in ms; 0 when nobody has noted it. Without it `value` is a mere guess. */
    stateTime?: number;
    /** locks: when the last link to the phone was opened, in ms */
    timeConnect?: number;
    /** 0 to 15 */
    volume?: number;
    /** seconds until the lock locks by itself */
    timeAutoLock?: number;
    /** who may open the lock, as the server knows it */
    dataSvxLock?: CredentialLists;
  }
}

/** The hub in whose care a lock is, when the person has it too. */
export const hubOf = (lock: DeviceRecord): DeviceRecord | undefined =>
  getDeviceListByRootID(extraOf(lock).hubId)[0];

/** Does what the lock has said still hold? Nobody tells the phone of a lock that neither it nor a hub reaches. */
export const isInTouch = ({ devicesBle, onlineLock }: DeviceRecord): boolean =>
  !!devicesBle || equalVal(onlineLock, 1);

type LockState = 'unlocked' | 'locked' | 'unknown';

/** What the lock itself has said last. */
function lastStateOf({ value, stateTime }: DeviceRecord): LockState {
  if (stateTime === undefined || (value !== 'on' && value !== 'off')) return 'unknown';
  return value === 'on' ? 'unlocked' : 'locked';
}

/** How the lock is now, as far as anybody can know. */
export const stateOf = (lock: DeviceRecord): LockState =>
  isInTouch(lock) ? lastStateOf(lock) : 'unknown';

const names: Record<LockState, TextKey> = {
  unlocked: 'unlockDoor',
  locked: 'lock',
  unknown: 'slock.stateUnknown',
};

/** The state in words; of a lock out of reach the last one, with its time. */
export function stateText(lock: DeviceRecord): string {
  const last = lastStateOf(lock);
  const text = translate(names[last]);
  if (last === 'unknown' || isInTouch(lock)) return text;
  return translate('slock.lastState', {
    state: text,
    time: lock.stateTime ? writeMoment(lock.stateTime) : '--',
  });
}

/** The lock's Bluetooth address as hubs take it; none when the lock has never told it. */
export function addressOf(lock: DeviceRecord): string | undefined {
  const bytes = getMacBleSvxSlock(lock);
  return bytes?.length === 6 ? convertToMACAddress(bytes) : undefined;
}
