import { ROOT_TYPE_HUB_SVX_SLOCK } from '../app/constants/kinds';
import {
  KEY_HUB_LOCK_CENTER_SCREEN,
  KEY_NAME_NAV_SMART_LOCK_SCREEN,
  KEY_NAME_NAV_SMART_RIVOLOCK_SCREEN,
} from '../app/constants/routes';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { extraOf } from '../device/extraOf';
import { type DeviceFamily, none } from '../device/family';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { getDeviceListByRootID } from '../device/lookup';
import { MqttControlNew, sendCommand } from '../device/mqtt/send';
import { isOwenDevice } from '../device/rights';
import { DetailHubLockScreen } from './hub/DetailHubLockScreen';
import { HubLockCmd } from './hub/HubLockCmd';
import { freeHub, freeLocks } from './hub/membership';
import { hearHub } from './hub/replies';
import * as kinds from './kinds';
import { lockScenes } from './scenes';
import { tellHubOf } from './slock/command';
import { completeHeldOpen } from './slock/heldOpen';
import { hearLock } from './slock/replies';
import { lockRows } from './slock/rows';
import { SmartLockCmd } from './slock/SmartLockCmd';
import { isInTouch, stateOf, stateText } from './slock/state';
import { completeLockData } from './ttlock/lockData';
import { lockRemoval } from './ttlock/removal';
import { platformAccessRows } from './ttlock/settings/InfoDeviceTTLockView';
import { platformLockRows } from './ttlock/settings/TTlockSettingsSection';
import { lockSharing } from './ttlock/sharing';

/** In the server's record as {"battery":9}. */
function batteryOf({ value }: DeviceRecord): DeviceRecord['battery'] {
  try {
    return JSON.parse(value ?? '')?.battery;
  } catch {
    return undefined;
  }
}

/** The maker's own lock: over Bluetooth, and through a hub from afar. */
const locks: DeviceFamily = {
  name: 'locks',
  kinds: kinds.locks,
  ...none(
    'remotes',
    'recover',
    'askStates',
    'control',
    'turn',
    'sharing',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  // After the end of the app its hub has to be heard anew.
  knows: { onlineLock: 'moment' },
  onLoad: completeHeldOpen,
  // What another phone has set is the lock's to tell.
  bluetooth: {
    onLink: (lock) => void sendCommand(lock, SmartLockCmd.sendCmdGetInfoPassageMode()),
  },
  // Who has the lock and not its hub hears the hub all the same.
  onReply: (reply) => (ROOT_TYPE_HUB_SVX_SLOCK in reply.frame ? hearHub(reply) : hearLock(reply)),
  askState: (lock) =>
    lock.devicesBle
      ? void sendCommand(lock, SmartLockCmd.getCmdGetInfoDevice())
      : void tellHubOf(lock, HubLockCmd.getCmdGetInfoZqLock(lock.root_id)),
  screen: () => KEY_NAME_NAV_SMART_LOCK_SCREEN,
  scenes: lockScenes,
  firmware: {
    orders: {
      main: (lock, url) => {
        const [hub] = getDeviceListByRootID(extraOf(lock).hubId);
        return (
          hub && {
            // The hub hears them on the lock's own topic, under its own key.
            to: { ...hub, topicsub: lock.topicsub },
            command: HubLockCmd.getCmdSendUpdateLockChild(lock.root_id, url),
          }
        );
      },
    },
  },
  info: { sections: () => [lockRows] },
  removal: {
    reset: (lock) => {
      const command = MQTTCommand.cmd_delete_device(lock.root_type, DeviceCmd.getUserId());
      sendCommand(lock, command, true);
    },
    afterwards: freeHub,
  },
  tile: {
    hold: 'asTap',
    isOn: (lock) => stateOf(lock) === 'unlocked',
    statusText: (lock) => (isInTouch(lock) ? stateText(lock) : translate('slock.byBluetooth')),
    fields: ['stateTime', 'onlineLock', 'devicesBle'],
  },
};

const hubs: DeviceFamily = {
  name: 'lockHubs',
  kinds: kinds.lockHubs,
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askStates',
    'onLoad',
    'control',
    'turn',
    'sharing',
    'bluetooth',
    'timers',
    'scenes',
    'tile',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  onReply: hearHub,
  askState: (hub) => {
    MqttControlNew.sendCmd(hub, HubLockCmd.getCmdGet105Lock());
    MqttControlNew.sendCmd(hub, HubLockCmd.getCmdGetListZqLock());
  },
  screen: () => KEY_HUB_LOCK_CENTER_SCREEN,
  info: { sections: () => [() => DetailHubLockScreen] },
  removal: { afterwards: (hub) => void freeLocks(hub) },
};

/** Locks of the lock platform: over its own SDK, and through its cloud from afar. */
const platformLocks: DeviceFamily = {
  name: 'platformLocks',
  kinds: kinds.platformLocks,
  ...none(
    'remotes',
    'firmware',
    'recover',
    'onReply',
    'askStates',
    'control',
    'turn',
    'bluetooth',
    'timers',
    'scenes',
    'tile',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  // The broker does not know them.
  askState: () => {},
  // The platform's cloud hears how full the battery is whenever the lock is opened.
  knows: { value: 'server', battery: batteryOf },
  onLoad: completeLockData,
  screen: () => KEY_NAME_NAV_SMART_RIVOLOCK_SCREEN,
  info: {
    sections: (lock) => [platformAccessRows, ...(isOwenDevice(lock) ? [platformLockRows] : [])],
  },
  removal: lockRemoval,
  sharing: lockSharing,
};

export const lockFamilies: DeviceFamily[] = [locks, hubs, platformLocks];
