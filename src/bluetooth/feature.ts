import { FlagGlobal, FlagGlobalSlock } from '../app/flags';
import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById } from '../device/lookup';
import type { DeviceManifest } from '../device/manifest';
import { askForBluetooth } from './grants';
import { openLinks } from './links';
import { HubLockReducer } from './lockSlice';
import { BluetoothControlNew } from './manager';
import { commandFollows, idsBeingLinked, sendWhenLinked } from './near';
import { sendCommandWithBle } from './send';
import { BluetoothControlReducer } from './slice';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** ms after a start without a network, in which the house's devices come to rest */
const OFFLINE_START = 6000;

/**
 * A lock that is told something without a link is looked for. The command itself is not kept for it: when the
 * lock is found, nobody may stand at the door any more.
 */
async function seekLock(lock: DeviceRecord, command: string) {
  if (!(await askForBluetooth())) return;
  FlagGlobalSlock.cmdLatest = command;
  BluetoothControlNew.startFindAndConnect(lock);
}

/** Devices near the phone, without cloud or internet. */
export const bluetoothRoad = {
  slices: { bluetoothControlReducer: BluetoothControlReducer, hubLock: HubLockReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  roads: {
    ble: {
      connectedIds: () => [...openLinks().map(({ rootId }) => rootId), ...idsBeingLinked()],
      send: (device, command, noScan) => {
        const link = (getDeviceById(device.id) ?? device).devicesBle;
        if (link) {
          commandFollows(device);
          sendCommandWithBle(command, device, link.id, noScan);
        } else if (noScan) return false;
        else if (FunctionCustom.isTypeSlock(device.root_type)) seekLock(device, command);
        else return sendWhenLinked(device, command);
        return !!link;
      },
    },
  },
  restore: () => BluetoothControlNew.start(),
  // With a network the devices are looked for once the server has told them.
  onSignIn: () => {
    if (!FlagGlobal.netInfo?.isConnected) BluetoothControlNew.getStateAndConnects(OFFLINE_START);
  },
  onHouseChange: () => BluetoothControlNew.leaveHouse(),
  onHouseLoad: () => BluetoothControlNew.getStateAndConnects(),
  onHomeOpen: () => {
    BluetoothControlNew.goneHomeScreen = true;
    return BluetoothControlNew.getStateAndConnects();
  },
  onHomeRefresh: () => BluetoothControlNew.getStateAndConnects(),
  onNearbyPermission: () => BluetoothControlNew.getStateAndConnects(),
  onSignOut: () => BluetoothControlNew.forgetAll(),
} satisfies DeviceManifest;
