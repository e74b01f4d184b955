import {
  KEY_COLLECTION_SUGGEST_CAR,
  KEY_IS_OWN_DEVICES_CAR,
  KEY_LIST_COLLECTION_SUGGEST_BY_HOUSE,
  KEY_LIST_DEVICE_SUGGEST_BY_HOUSE,
  KEY_SET_DEVICES_CAR,
} from '../app/constants/storageKeys';
import type { DeviceRecord, Id } from '../app/records';
import { currentHouse } from '../app/session';
import { getLocalStorage, removeText, writeSoon } from '../app/storage';
import { appStore } from '../app/store';
import { filterListDeviceRoot } from '../device/helpers/pickers';
import { ownModules } from '../platform/ownModules';
import { syncStore } from '../platform/syncStore';

// What the phone keeps for each house: the devices and scenes on the home screen and those in the car.

/** Stores the devices on the home screen of the current house. */
export function saveDeviceSuggestStorage(devices = appStore.getState().device.deviceSuggest) {
  const house = currentHouse();
  if (house && devices) writeSoon(KEY_LIST_DEVICE_SUGGEST_BY_HOUSE(house.id), () => devices);
}

/** Brings them back to the home screen. */
export async function getListDeviceSuggestStorage(houseId: Id) {
  const devices = await getLocalStorage<DeviceRecord[]>(KEY_LIST_DEVICE_SUGGEST_BY_HOUSE(houseId));
  appStore.dispatch({ type: 'SET_DEVICE_SUGGEST', deviceSuggest: filterListDeviceRoot(devices) });
}

/** Brings the house's devices back to the car. */
export function getListDeviceCarStorage(houseId: Id) {
  let devices: DeviceRecord[];
  try {
    devices = JSON.parse(syncStore.get(KEY_SET_DEVICES_CAR + houseId) ?? '[]');
  } catch {
    return;
  }
  appStore.dispatch({ type: 'SET_DEVICE_CAR', listDeviceCar: devices });
}

/** The house is no longer the user's, or he is leaving the phone. */
export function forgetKeptDevices(houseId: Id) {
  removeText(KEY_LIST_DEVICE_SUGGEST_BY_HOUSE(houseId));
  removeText(KEY_LIST_COLLECTION_SUGGEST_BY_HOUSE(houseId));
  for (const key of [KEY_SET_DEVICES_CAR, KEY_IS_OWN_DEVICES_CAR, KEY_COLLECTION_SUGGEST_CAR])
    syncStore.delete(key + houseId);
  ownModules.notifyDevicesChanged();
  ownModules.notifyCollectionsChanged();
}
