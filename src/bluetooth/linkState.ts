import { FlagGlobalSensorWithoutHS, FlagGlobalSlock } from '../app/flags';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { askForState } from '../device/askForState';
import { keepsStatus, setListDeviceStateByDeviceByKeyValueObject } from '../device/bleState';
import { checkOnline, DeviceStatus } from '../device/DeviceStatus';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { familyOf } from '../device/family';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { isDeviceLan } from '../device/lan/gateway';
import { handlerResponseGateway } from '../device/lan/replies';
import { getDeviceById } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { updateDevice } from '../device/slices/room';
import type { Peripheral } from '../platform/bluetooth/types';
import { bleKeyOf } from './protocol';

/** What the opening and the end of a link mean for its device. */

const current = (device: DeviceRecord) => getDeviceById(device.id) ?? device;

/** Notes the link on the device's records and asks the device for its state. */
export function linkOpened(device: DeviceRecord, peripheral: Peripheral) {
  setListDeviceStateByDeviceByKeyValueObject(device, {
    devicesBle: peripheral,
    isBleConnecting: false,
    ...(!checkOnline(device) && { status: DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP }),
  });
  // One that is being tested may be in no house.
  if (!getDeviceById(device.id)) device.devicesBle = peripheral;
  if (FunctionCustom.isTypeSlock(device.root_type))
    FlagGlobalSlock.slockDevicePeripheral = peripheral;
  const linked = current(device);
  const family = familyOf(linked.root_type);
  if (family?.askState) family.askState(linked);
  else if (!isDeviceLan(linked.root_type))
    sendCommand(linked, DeviceCmd.getCmdGetEspInfo(bleKeyOf(linked)));
  family?.bluetooth?.onLink?.(linked);
}

/**
 * The link is gone. A device that is reached no other way is offline; the others are asked over the cloud,
 * and doors are never taken for offline before they have failed to answer there.
 */
export function linkClosed(device: DeviceRecord, peripheralId: string, isStatusKept = false) {
  const isOffline = !isStatusKept && !FunctionCustom.isTypeDoor(device.root_type);
  setListDeviceStateByDeviceByKeyValueObject(device, {
    devicesBle: null,
    isBleConnecting: false,
    ...(isOffline && { status: DeviceStatus.DEVICE_OFFLINE }),
  });
  const left = current(device);
  const isConnected = appStore.getState().socket.socket?.isConnected();
  if (isConnected && !isDeviceLan(left.root_type) && !keepsStatus(left)) askForState([left]);
  if (FlagGlobalSlock.slockDevicePeripheral?.id === peripheralId) lockLeft();
  if (FlagGlobalSensorWithoutHS.device?.id === device.id) sensorLeft();
}

const UPDATE_DONE = 6;
/** ms that a lock takes to start with its new firmware */
const RESTART = 3000;

function lockLeft() {
  FlagGlobalSlock.slockDevicePeripheral = null;
  const lock = FlagGlobalSlock.device;
  if (!lock) return;
  if (lock.isNewMeshUpdate) {
    const markDone = () => {
      lock.blePercentUpdate = { ...lock.blePercentUpdate, code: UPDATE_DONE };
    };
    lock.isNewMeshUpdate = false;
    markDone();
    setTimeout(() => {
      FlagGlobalSlock.slockScanDeviceFunction();
      markDone();
    }, RESTART);
  }
  const { isNewMeshUpdate, blePercentUpdate } = lock;
  appStore.dispatch(
    updateDevice(Object.assign(current(lock), { isNewMeshUpdate, blePercentUpdate })),
  );
}

const GET_INFO_SMOKE_SENSOR = 301;

/** A sensor ends its update by leaving: what it last told is read once more. */
function sensorLeft() {
  const sensor = FlagGlobalSensorWithoutHS.device;
  if (!sensor?.isNewMeshUpdate) return;
  const frame = { ...extraOf(sensor).content, gateway: GET_INFO_SMOKE_SENSOR };
  appStore.dispatch(handlerResponseGateway(current(sensor), frame));
}
