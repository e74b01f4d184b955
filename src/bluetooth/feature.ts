import { FlagGlobal } from '../app/flags';
import { getDeviceById } from '../device/lookup';
import type { Feature } from '../feature';
import { CommonDataStatic } from './flags';
import { allowBluetooth, readGrants } from './grants';
import { BluetoothControlNew } from './manager';
import { sendCommandWithBle } from './send';
import { BluetoothControlReducer } from './slice';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** ms after a start without a network, in which the house's devices come to rest */
const OFFLINE_START = 6000;

/** The permissions may have been given since the last time. */
async function lookAround() {
  await readGrants();
  await BluetoothControlNew.getStateAndConnects();
}

/** Devices near the phone, without cloud or internet. */
export const bluetoothRoad = {
  slices: { bluetoothControlReducer: BluetoothControlReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  roads: {
    ble: {
      connectedIds: () => BluetoothControlNew.listIdsConnected,
      send: (device, command) => {
        const link = (getDeviceById(device.id) ?? device).devicesBle;
        if (link) sendCommandWithBle(command, device, link.id);
        return !!link;
      },
    },
  },
  restore: () => {
    BluetoothControlNew.start();
    return readGrants();
  },
  // With a network the devices are looked for once the server has told them.
  onSignIn: () => {
    if (!FlagGlobal.netInfo?.isConnected) BluetoothControlNew.getStateAndConnects(OFFLINE_START);
  },
  onHouseLoad: () => BluetoothControlNew.getStateAndConnects(),
  onHomeOpen: () => {
    BluetoothControlNew.setGoneHomeScreen(true);
    return lookAround();
  },
  onHomeRefresh: lookAround,
  onSignOut: () => BluetoothControlNew.forgetAll(),
  onNearbyPermission: (isGranted) => {
    if (isGranted) allowBluetooth();
    else CommonDataStatic.isLocationAndBleOk = false;
  },
} satisfies Feature;
