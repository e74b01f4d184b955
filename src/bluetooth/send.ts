import { FlagGlobalSlock } from '../app/flags';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import { isAndroid } from '../app/helpers/phone';
import type { DeviceRecord } from '../app/records';
import { setShowModalViewSlockConnecting } from '../app/slices/setting';
import { appStore, type Thunk } from '../app/store';
import { translate } from '../app/texts/translate';
import {
  setListDeviceStateByDevice,
  setListDeviceStateByDeviceByKeyValueObject,
} from '../device/bleState';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById, getDeviceInfo } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { updateDevice } from '../device/slices/room';
import type { Peripheral } from '../platform/bluetooth/types';
import {
  askForLongFrames,
  checkBluetoothConnectWithLocalName,
  disconnectBluetooth,
  writeTo,
} from './gatt';
import { isOpenSensor, wayTo } from './protocol';

/** Writes a frame to a linked device, in its own way and under its own key. */
export async function writeFrame(device: DeviceRecord, peripheralId: string, text: string) {
  const { pipe, cipher } = wayTo(device);
  const bytes = cipher.seal(text);
  // Sensors forget between two frames how long a frame may be.
  if (isOpenSensor(device)) await askForLongFrames(peripheralId);
  await writeTo(peripheralId, pipe, bytes);
}

/** ms after a lost command at which a lock that is still away is looked for again */
const LOOK_AGAIN = [3000, 6000];

/** The lock screens know how to find their lock. */
function reconnectLock({ root_id }: DeviceRecord, noReconnect: boolean) {
  flashMessageShowWarning(translate('bluetooth.lockLost'));
  const look = () => void FlagGlobalSlock.slockTryDeviceFunction();
  look();
  if (noReconnect) return;
  appStore.dispatch(setShowModalViewSlockConnecting(true));
  for (const time of LOOK_AGAIN)
    setTimeout(
      () => checkBluetoothConnectWithLocalName(root_id, ({ state }) => !state && look()),
      time,
    );
}

/** Over the gateway or the broker; false when neither is there for the device. */
function sendOverCloud(device: DeviceRecord, text: string): boolean {
  const { socket, tcp } = appStore.getState();
  const isThere = socket.socket?.isConnected() || tcp.socket;
  return !!isThere && !isOpenSensor(device) && sendCommand(device, text);
}

/**
 * Sends a command over the device's link. When that fails the link is given up and the command takes the
 * next road; only without one the person is told.
 */
export async function sendCommandWithBle(
  text = '',
  device: DeviceRecord,
  peripheralId: string | null | undefined,
  noReconnect = false,
): Promise<void> {
  if (!peripheralId) return flashMessageShowError(translate('bluetooth.noId'));
  try {
    await writeFrame(device, peripheralId, text);
  } catch {
    // Sensors sleep between their reports: on Android a lost frame is no lost link.
    if (isOpenSensor(device) && isAndroid) return;
    disconnectBluetooth(peripheralId);
    const isLock = FunctionCustom.isTypeSlock(device.root_type);
    setListDeviceStateByDeviceByKeyValueObject(device, {
      devicesBle: null,
      ...(isLock && { lostConnect: true }),
    });
    const current = getDeviceById(device.id) ?? device;
    if (!isLock && sendOverCloud(current, text)) return;
    setListDeviceStateByDevice(current);
    if (isLock) reconnectLock(current, noReconnect);
    else flashMessageShowError(translate('bluetooth.notConnected'));
  }
}

const putOnRecord =
  (topic: string, fields: Partial<DeviceRecord>): Thunk =>
  (dispatch) => {
    const device = getDeviceInfo(topic);
    if (device) dispatch(updateDevice(Object.assign(device, fields)));
  };

/** Notes the link of the device that replies on a topic, or that it has none. */
export const connectBleComplete = (topic: string, peripheral: Peripheral | null) =>
  putOnRecord(topic, { devicesBle: peripheral });
export const setStatusScanBle = (topic: string, isScanBle: boolean) =>
  putOnRecord(topic, { isScanBle });
