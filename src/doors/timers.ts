import {
  KEY_DOOR_MESH_LOCK_DOOR,
  KEY_DOOR_MESH_OPEN_DOOR,
  KEY_DOOR_MESH_UNLOCK_DOOR,
} from '../app/constants/gatewayScenes';
import { equalVal } from '../app/helpers/values';
import { type TextKey, translate } from '../app/texts/translate';
import { FunctionCustom } from '../device/FunctionCustom';
import type { DeviceTimers } from '../device/timers';
import { DoorNumberCodeMQTT as Codes } from './codes';
import { DoorCmd } from './commands';

type Move = 'lock' | 'unlock' | 'open';
/** A number opens the door so far, in percent. */
export type DoorAction = Move | number;

const moves: Record<Move, { text: TextKey; code: number; ofGateway: number }> = {
  lock: { text: 'lockDoor', code: Codes.lock_door, ofGateway: KEY_DOOR_MESH_LOCK_DOOR },
  unlock: { text: 'unLockDoor', code: Codes.unlock_door, ofGateway: KEY_DOOR_MESH_UNLOCK_DOOR },
  open: { text: 'openDoor', code: Codes.open_door, ofGateway: KEY_DOOR_MESH_OPEN_DOOR },
};
const all = Object.keys(moves) as Move[];

/** percent */
const HALF = 50;

export const doorTimers: DeviceTimers<DoorAction> = {
  choices: (door) => [...all, ...(FunctionCustom.isTypeDoorSupportOpenPercent(door) ? [HALF] : [])],
  textOf: (_, choice) =>
    typeof choice === 'number'
      ? translate('door.openTo', { percent: choice })
      : translate(moves[choice].text),
  command: (door, choice, source) =>
    typeof choice === 'number'
      ? DoorCmd.storedOpenTo(door, choice, source)
      : DoorCmd.stored(door, moves[choice].code, source),
  read: (_, { sdr, pcn, action }) =>
    pcn === undefined
      ? all.find(
          (move) =>
            equalVal(moves[move].code, Number(sdr)) ||
            equalVal(moves[move].ofGateway, Number(action)),
        )
      : Number(pcn),
  code: (_, choice) => (typeof choice === 'number' ? undefined : moves[choice].ofGateway),
};
