import { flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { sendToDevice } from '../device/ask';
import { steer } from '../device/control';
import { FunctionCustom } from '../device/FunctionCustom';
import { mayControl } from '../device/rights';
import { tellSetting } from '../device/settings';
import { ERROR_CODE_DOOR, handlerErrorDoor } from '../entrances/errors';
import { DoorNumberCodeMQTT as Codes } from './codes';
import { DoorCmd } from './commands';
import { doorAnswer } from './settings/answer';

/** Behind a gateway the codes of radio remotes mean something else; some doors take Bluetooth remotes alone. */
export const takesRadio = ({ root_type: kind }: DeviceRecord) =>
  !FunctionCustom.isTypeDoorNameZELR4(kind) && !FunctionCustom.isTypeDoorMesh(kind);

/** One that moves tells where it is before it says that it is there. */
function answersTo(command: string): number[] {
  const { sdr, gateway = sdr } = JSON.parse(command);
  return [gateway, Codes.get_height_door];
}

/** Gives a door a command when this person may do so now; one that stays silent is shown as offline. */
export function driveDoor(door: DeviceRecord, command: string): boolean {
  if (!mayControl(door)) return false;
  vibrateOnCommand();
  const isSent = steer(door, command, {
    answers: answersTo(command),
    refusal: ({ result }) =>
      ERROR_CODE_DOOR.includes(result) ? handlerErrorDoor(result) : undefined,
  });
  if (!isSent) flashMessageShowWarning(translate('deviceOffLine'));
  return isSent;
}

/** The same, and waits until the door has agreed. False when it refuses or stays silent; the person has been told. */
export const moveDoor = (door: DeviceRecord, command: string): Promise<boolean> =>
  tellSetting(door, command, { ...doorAnswer, right: mayControl, answers: answersTo(command) });

/** Asks for all that a door can tell. Older ones tell it in parts. */
export function initDataDoor(door: DeviceRecord) {
  const { root_type: kind } = door;
  const questions = [DoorCmd.getHeight(door)];
  if (!FunctionCustom.isTypeDoorMesh(kind)) {
    if (FunctionCustom.isDoorGetInfoWifi105(kind)) questions.unshift(DoorCmd.getAll(door));
    if (!FunctionCustom.isDoorGetInfoFullBy105(kind))
      questions.unshift(DoorCmd.getWifi(door), DoorCmd.getBluetooth(door));
  }
  for (const question of questions) sendToDevice(door, question);
}
