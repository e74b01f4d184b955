import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import type { DeviceRecord, Reply } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { BluetoothControlNew } from '../bluetooth/manager';
import { fetchListRoom } from '../device/loading';
import { deleteDeviceAndSendCmdIfNeed } from '../device/manage';
import { closeScreensOf } from './closing';

/** ms for which it stays linked over Bluetooth, to hear that it has no user any more */
const LAST_WORDS = 3000;

/** Removes a device, or gives a share back. When the server refuses, the person is told and nothing changes. */
export async function removeDevice(device: DeviceRecord) {
  try {
    const reply = await deleteDeviceAndSendCmdIfNeed(currentUser()?.id ?? '', device);
    closeScreensOf(device);
    setTimeout(() => BluetoothControlNew.disconnectByRootId(device.root_id), LAST_WORDS);
    appStore.dispatch(fetchListRoom());
    flashMessageShowSuccess((reply as Reply | undefined)?.message);
  } catch (error) {
    flashMessageShowError(error);
  }
}
