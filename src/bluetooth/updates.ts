import { FlagGlobalSensorWithoutHS, FlagGlobalSlock } from '../app/flags';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { extraOf } from '../device/extraOf';
import { SmokeCmd } from '../device/frames/SensorCmd';
import { handlerResponseGateway } from '../device/lan/replies';
import { getDeviceById } from '../device/lookup';
import { updateDevice } from '../device/slices/room';

const UPDATE_DONE = 6;
/** ms that a lock takes to start with its new firmware */
const RESTART = 3000;

/**
 * A device ends the update of its firmware by leaving. Who connects to it for that without a `DeviceLink`
 * calls this when the connection has ended.
 */
export function endUpdate({ id }: DeviceRecord) {
  const device = getDeviceById(id);
  if (!device?.isNewMeshUpdate) return;
  if (equalVal(id, FlagGlobalSlock.device?.id)) {
    markDone(device);
    setTimeout(() => {
      FlagGlobalSlock.slockScanDeviceFunction();
      // The updater may have counted its last packets meanwhile.
      markDone(getDeviceById(id) ?? device);
    }, RESTART);
  } else if (equalVal(id, FlagGlobalSensorWithoutHS.device?.id)) {
    // What the sensor told last is read once more, which ends its update.
    const frame = { ...extraOf(device).content, gateway: SmokeCmd.GET_INFO_SMOKE_SENSOR };
    appStore.dispatch(handlerResponseGateway(device, frame));
  }
}

function markDone(lock: DeviceRecord) {
  lock.isNewMeshUpdate = false;
  lock.blePercentUpdate = { ...lock.blePercentUpdate, code: UPDATE_DONE };
  appStore.dispatch(updateDevice(lock));
}
