import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { askDevice } from '../../device/ask';
import { sendToDoor } from '../control';
import { ERROR_CODE_DOOR_SUCCESS, handlerErrorDoor } from '../errors';

/** Gives a door one of its settings and says what it answers. True when it has taken it. */
export async function setOnDoor(device: DeviceRecord, command: string): Promise<boolean> {
  try {
    const { result } = await askDevice({ device, command, send: sendToDoor });
    if (result !== undefined && result !== ERROR_CODE_DOOR_SUCCESS) {
      flashMessageShowError(handlerErrorDoor(result));
      return false;
    }
    flashMessageShowSuccess(translate('success'));
    return true;
  } catch {
    flashMessageShowError(translate('deviceSilent', { nameDevice: device.name }));
    return false;
  }
}
