import { ROOT_TYPE_HUB_SVX_SLOCK } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { serverNow } from '../../app/time';
import { changeDevice } from '../../device/changes';
import { checkOnline } from '../../device/DeviceStatus';
import type { DeviceReply } from '../../device/family';
import type { HubWords, LockReport } from '../../device/frames/lockWords';
import { handlerMessageInfoDevice } from '../../device/info';
import { getDeviceListByRootID } from '../../device/lookup';
import { parseFrame } from '../../device/mqtt/router';
import { deviceReplied } from '../../device/replies';
import { updateDevices } from '../../device/slices/room';
import { HubLockCmd } from './HubLockCmd';
import { locksOfHub } from './membership';

/** How a hub sees one of its locks. */
function takeReport({ id, state, battery, online }: LockReport) {
  const [lock] = getDeviceListByRootID(id);
  if (!lock) return;
  const fields: Partial<DeviceRecord> = { onlineLock: online };
  if (battery !== undefined) fields.battery = battery;
  if (state !== undefined)
    Object.assign(fields, { value: state === 1 ? 'on' : 'off', stateTime: serverNow() });
  appStore.dispatch(changeDevice(lock, fields));
}

/** Nobody hears any more how the locks of a silent hub are. */
export function noteSilentHubs(changed: readonly DeviceRecord[]) {
  const lost = changed
    .filter((device) => device.root_type === ROOT_TYPE_HUB_SVX_SLOCK && !checkOnline(device))
    .flatMap((hub) => locksOfHub(hub))
    .filter(({ onlineLock }) => onlineLock !== undefined)
    .map((lock) => ({ ...lock, onlineLock: undefined }));
  if (lost.length > 0) appStore.dispatch(updateDevices(lost));
}

/** What a hub says for itself and for its locks. */
export function hearHub({ frame, topic, road }: DeviceReply) {
  const words = frame as unknown;
  switch (frame[ROOT_TYPE_HUB_SVX_SLOCK]) {
    case HubLockCmd.KEY_GET_MESSAGE_FROM_LOCK: {
      const { id, msg } = words as HubWords[12];
      const [lock] = getDeviceListByRootID(id);
      const said = parseFrame(msg);
      if (lock && said) deviceReplied({ device: lock, devices: [lock], frame: said, road, topic });
      return;
    }
    case HubLockCmd.KEY_GET_INFO_LOCK:
    case HubLockCmd.KEY_NOTIFY_CHANGE_STATE:
    case HubLockCmd.KEY_NOTIFY_CHANGE_STATE_OFFLINE:
      return takeReport(words as LockReport);
    case HubLockCmd.KEY_GET_LIST_ZQ_LOCK:
      return (words as HubWords[4]).list.forEach(takeReport);
    case HubLockCmd.KEY_GET_100_HUB_LOCK:
    case HubLockCmd.KEY_GET_105_HUB_LOCK:
      appStore.dispatch(handlerMessageInfoDevice(topic, frame, true));
  }
}
