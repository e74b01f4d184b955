import { flashMessageShowError } from '../app/flash';
import { isAndroid } from '../app/helpers/phone';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import {
  setListDeviceStateByDevice,
  setListDeviceStateByDeviceByKeyValueObject,
} from '../device/bleState';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById } from '../device/lookup';
import { sendCommand } from '../device/mqtt/send';
import { writeFrame } from './gatt';
import { linkTo } from './links';
import { reconnectLock } from './lock';
import { isOpenSensor } from './protocol';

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
    const isLock = FunctionCustom.isTypeSlock(device.root_type);
    // The next road is chosen by the record.
    setListDeviceStateByDeviceByKeyValueObject(device, {
      devicesBle: null,
      ...(isLock && { lostConnect: true }),
    });
    const isSent = !isLock && sendOverCloud(getDeviceById(device.id) ?? device, text);
    linkTo(peripheralId)?.close();
    if (isSent) return;
    // Sensors count as online: they speak when they have something to tell.
    if (!isOpenSensor(device)) setListDeviceStateByDevice(device);
    if (isLock) reconnectLock(device, noReconnect);
    else flashMessageShowError(translate('bluetooth.notConnected'));
  }
}
