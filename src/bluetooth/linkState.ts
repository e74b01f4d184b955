import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { askForState } from '../device/askForState';
import { keepsStatus, setListDeviceStateByDeviceByKeyValueObject } from '../device/bleState';
import { checkOnline, DeviceStatus } from '../device/DeviceStatus';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { familyOf } from '../device/family';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { SmokeCmd, StairSensorCmd } from '../device/frames/SensorCmd';
import { isDeviceLan } from '../device/lan/gateway';
import { getDeviceById, getDeviceListAnywhere, getDeviceListByRootID } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { awaitWord } from '../device/silence';
import { setDevicesStatusOffline } from '../device/stateRound';
import type { Peripheral } from '../platform/bluetooth/types';
import { lockLeft, lockOpened } from './lock';
import { bleKeyOf, isOpenSensor } from './protocol';
import {
  setDefaultDataBluetoothControlAction,
  setDeviceAndPeripheralBluetoothControlAction,
} from './slice';

/** What the opening and the end of a link mean for its device. */

const current = (device: DeviceRecord) => getDeviceById(device.id) ?? device;

/** Shows on the device's tiles whether it is looked for. */
export function noteSearch(rootId: string, isBleConnecting: boolean) {
  const [device] = getDeviceListAnywhere(rootId);
  if (device && !!device.isBleConnecting !== isBleConnecting)
    setListDeviceStateByDeviceByKeyValueObject(device, { isBleConnecting });
}

/** Notes the link on all records of the device. */
export const noteLink = (device: DeviceRecord, peripheral: Peripheral) =>
  setListDeviceStateByDeviceByKeyValueObject(device, {
    devicesBle: peripheral,
    isBleConnecting: false,
    ...(!checkOnline(device) && { status: DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP }),
  });

/** The device takes commands: it is asked for its state. */
export function linkOpened(device: DeviceRecord, peripheral: Peripheral) {
  const { root_type: kind } = device;
  noteLink(device, peripheral);
  // One that is being tested may be in no house.
  if (!getDeviceById(device.id)) device.devicesBle = peripheral;
  if (FunctionCustom.isTypeDoorMesh(kind))
    appStore.dispatch(setDeviceAndPeripheralBluetoothControlAction(device, peripheral));

  const linked = current(device);
  const family = familyOf(kind);
  if (FunctionCustom.isTypeSlock(kind)) lockOpened(linked, peripheral);
  else if (family?.askState) family.askState(linked);
  else if (FunctionCustom.isTypeStairSensor(kind))
    sendCommand(linked, StairSensorCmd.getCmdInfoBluetooth(linked));
  else if (extraOf(linked).noHS) sendCommand(linked, SmokeCmd.getCmdInfoBluetooth());
  else if (!isDeviceLan(kind)) sendCommand(linked, DeviceCmd.getCmdGetEspInfo(bleKeyOf(linked)));
  family?.bluetooth?.onLink?.(linked);
}

/** Devices that the broker may still reach. */
const hasCloud = (device: DeviceRecord) =>
  !!appStore.getState().socket.socket?.isConnected() &&
  !isDeviceLan(device.root_type) &&
  !keepsStatus(device);

/**
 * The link is gone. A device that the broker may reach is asked there, and counts as offline when it stays
 * silent; all others are offline at once, save sensors that sleep between their reports and doors, which
 * are never taken for offline before they have failed to answer the broker.
 */
export function linkClosed(device: DeviceRecord, peripheralId: string) {
  const isAsked = hasCloud(device);
  const isStatusKept =
    isAsked || isOpenSensor(device) || FunctionCustom.isTypeDoor(device.root_type);
  setListDeviceStateByDeviceByKeyValueObject(device, {
    devicesBle: null,
    isBleConnecting: false,
    ...(!isStatusKept && { status: DeviceStatus.DEVICE_OFFLINE }),
  });
  appStore.dispatch(setDefaultDataBluetoothControlAction());
  if (isAsked) {
    askForState([current(device)]);
    awaitWord(device, () => {
      const ids = getDeviceListByRootID(device.root_id).map(({ id }) => id);
      appStore.dispatch(setDevicesStatusOffline(ids));
    });
  }
  lockLeft(peripheralId);
}
