import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { askDevice } from '../device/ask';
import { watchSilence } from '../device/control';
import { FunctionCustom } from '../device/FunctionCustom';
import { controlDeviceLan } from '../device/lan/connection';
import { isDeviceLan } from '../device/lan/gateway';
import { sendCommand } from '../device/mqtt/send';
import { mayControl } from '../device/rights';
import { ERROR_CODE_DOOR, handlerErrorDoor } from '../entrances/errors';
import { DoorNumberCodeMQTT as Codes } from './codes';
import { DoorCmd } from './commands';

/** By whatever road reaches the door. False when there is none. */
export const sendToDoor = (door: DeviceRecord, command: string): boolean =>
  isDeviceLan(door.root_type) ? controlDeviceLan(door, command) : sendCommand(door, command);

/** Behind a gateway the codes of radio remotes mean something else; some doors take Bluetooth remotes alone. */
export const takesRadio = ({ root_type: kind }: DeviceRecord) =>
  !FunctionCustom.isTypeDoorNameZELR4(kind) && !FunctionCustom.isTypeDoorMesh(kind);

/** Gives a door a command when this person may do so now; one that stays silent is shown as offline. */
export function driveDoor(door: DeviceRecord, command: string): boolean {
  if (!mayControl(door)) return false;
  vibrateOnCommand();
  let isSent = false;
  const { sdr, gateway = sdr } = JSON.parse(command);
  askDevice({
    device: door,
    command,
    // One that moves tells where it is before it says that it is there.
    answers: [gateway, Codes.get_height_door],
    send: (device, text) => {
      isSent = sendToDoor(device, text);
      return isSent;
    },
  }).then(
    ({ result }) => {
      if (ERROR_CODE_DOOR.includes(result)) flashMessageShowError(handlerErrorDoor(result));
    },
    () => {},
  );
  if (!isSent) {
    flashMessageShowWarning(translate('deviceOffLine'));
    return false;
  }
  watchSilence(door, () =>
    flashMessageShowWarning(translate('deviceSilent', { nameDevice: door.name })),
  );
  return true;
}

/** Asks for all that a door can tell. Older ones tell it in parts. */
export function initDataDoor(door: DeviceRecord) {
  const { root_type: kind } = door;
  const questions = [DoorCmd.getHeight(door)];
  if (!FunctionCustom.isTypeDoorMesh(kind)) {
    if (FunctionCustom.isDoorGetInfoWifi105(kind)) questions.unshift(DoorCmd.getAll(door));
    if (!FunctionCustom.isDoorGetInfoFullBy105(kind))
      questions.unshift(DoorCmd.getWifi(door), DoorCmd.getBluetooth(door));
  }
  for (const question of questions) sendToDoor(door, question);
}
