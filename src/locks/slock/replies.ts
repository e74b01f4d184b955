import { ROOT_TYPE_SMART_LOOK } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { appStore, type Thunk } from '../../app/store';
import { serverNow } from '../../app/time';
import { hasRefused } from '../../device/ask';
import { changeDevice } from '../../device/changes';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import type { DeviceReply, Frame } from '../../device/family';
import type { LockWords } from '../../device/frames/lockWords';
import { setupDeviceStatusAndVersionToUpdate } from '../../device/info';
import { takeList } from '../credentials/lists';
import { hearHeldOpen } from './heldOpen';
import { SmartLockCmd } from './SmartLockCmd';

/** What a record keeps of the lock's last word, for phones that have not heard it. */
interface KeptState {
  state: unknown;
  /** ms, by the server's clock: phones compare it with what they have heard themselves */
  time?: number;
}

/** The state as the lock says it: only the number 1 means that it is unlocked. */
const saidState = ({ state }: Frame, stateTime = serverNow()): Partial<DeviceRecord> => ({
  value: state === 1 ? 'on' : 'off',
  stateTime: typeof state === 'number' ? stateTime : undefined,
});

const battery = ({ bat }: Frame) => (typeof bat === 'number' ? { battery: bat } : {});

/** Phones that come later ask the server how the lock was. Hubs tell all of them by themselves. */
function keepState(lock: DeviceRecord, { state }: Frame) {
  const known = extraOf(lock).dataCmd as KeptState | undefined;
  if (known?.state === state || extraOf(lock).hubId) return;
  changeDataExtra(lock, (extra) => {
    extra.dataCmd = { [ROOT_TYPE_SMART_LOOK]: SmartLockCmd.CMD_UNLOCK, state, time: serverNow() };
  }).catch(() => {
    // Nobody but these phones misses it.
  });
}

/** Shows how the lock was when the server heard of it, unless this phone has heard it since. */
export function showKeptState(lock: DeviceRecord) {
  const kept = extraOf(lock).dataCmd as KeptState | undefined;
  if (typeof kept?.state !== 'number' || (lock.stateTime ?? -1) >= (kept.time ?? 0)) return;
  appStore.dispatch(changeDevice(lock, saidState({ state: kept.state }, kept.time ?? 0)));
}

/** The lock has started, perhaps with a new firmware. */
const handlerDeviceOnline =
  (report: Frame, lock: DeviceRecord): Thunk =>
  (dispatch) => {
    const part = { sw: { ver: '_', build: report.espver }, hw: { ver: '1.0.0.', build: 1 } };
    setupDeviceStatusAndVersionToUpdate(lock, { ...report, ver: report.espver, espver: part });
    dispatch(changeDevice(lock, saidState(report)));
  };

/**
 * Brings what a lock says into its own record: it shares its topics with its hub and that one's other locks.
 * Answers about single credentials go to whoever has asked (`credentials/changes.ts`).
 */
export const handlerResponseSmartLock =
  (reply: Frame, lock: DeviceRecord, isOwnLink = true): Thunk =>
  (dispatch) => {
    const change = (fields: Partial<DeviceRecord>) => dispatch(changeDevice(lock, fields));
    const code = reply[ROOT_TYPE_SMART_LOOK];
    // A lock that did not move says all the same how it is.
    if (hasRefused(reply) && code !== SmartLockCmd.CMD_UNLOCK) return;
    switch (code) {
      case SmartLockCmd.CODE_WIFI_ONLINE:
        return dispatch(handlerDeviceOnline(reply, lock));
      case SmartLockCmd.CMD_UNLOCK:
        change({ ...saidState(reply), ...battery(reply) });
        return isOwnLink ? keepState(lock, reply) : undefined;
      case SmartLockCmd.CMD_GET_INFO_BY_MULTIPLE_RESPONSE: {
        const { volume, time } = reply as unknown as Partial<LockWords[200]>;
        return change({
          ...{ ...saidState(reply), ...battery(reply) },
          ...(volume !== undefined && { volume }),
          ...(time !== undefined && { timeAutoLock: time }),
        });
      }
      case SmartLockCmd.CMD_GET_INFO_BY_MULTIPLE_RESPONSE_VERSION:
        setupDeviceStatusAndVersionToUpdate(lock, reply);
        return change({});
      case SmartLockCmd.CMD_GET_LIST_PSW:
        // Only the phone that is linked has asked: the others hear the hub.
        return isOwnLink ? takeList(lock, reply as unknown as LockWords[4]) : undefined;
      case SmartLockCmd.CMD_SET_VOLUME:
        return change({ volume: (reply as unknown as LockWords[21]).volume });
      case SmartLockCmd.CMD_SET_TIME_AUTO_LOCK:
      case SmartLockCmd.CMD_GET_TIME_AUTO_LOCK:
        return change({ timeAutoLock: (reply as unknown as LockWords[22]).time });
      case SmartLockCmd.CMD_SET_PASSAGE_MODE:
      case SmartLockCmd.CMD_GET_INFO_PASSAGE_MODE:
        return void hearHeldOpen(lock, reply);
    }
  };

export const hearLock = ({ device, frame, road }: DeviceReply) =>
  appStore.dispatch(handlerResponseSmartLock(frame, device, road === 'ble'));
