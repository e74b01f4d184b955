import type { DeviceRecord, Id } from '../app/records';
import { FunctionCustom } from '../device/FunctionCustom';
import { deleteDeviceAndSendCmdIfNeed } from '../device/manage';
import { withdraw } from './share';
import { deleteUserTimeUse } from './timeLimits';

/** What a person leaves behind when a device is no longer shared with him: his hours, and other clouds. */
export async function clearAfterShare(device: DeviceRecord, personId: Id) {
  const { root_type } = device;
  if (FunctionCustom.isSupportConfigLimitTimeAlarm(root_type))
    await deleteUserTimeUse(device, personId);
  await withdraw(device, personId);
}

/** The user shares his device with somebody no longer. */
export async function endShare(device: DeviceRecord, personId: Id) {
  await deleteDeviceAndSendCmdIfNeed(personId, device, false);
  await clearAfterShare(device, personId);
}
