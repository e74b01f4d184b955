import { ROOT_TYPE_WALL_SWITCH_V3 } from '../app/constants/kinds';
import type { Id } from '../app/records';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById } from '../device/lookup';

/** A device that the person has chosen, with its channels. */
export interface ChosenDevice {
  root_type: string;
  devices: readonly { id: Id }[];
}

/** The ids of all channels. */
export const getIdDeviceByListDevice = (chosen: readonly ChosenDevice[]): Id[] =>
  chosen.flatMap(({ devices }) => devices.map(({ id }) => id));

/** True for an LED driver that a wall switch works, and for such a switch: their link holds in one place only. */
export function isLinkedToLed({ root_type, devices }: ChosenDevice): boolean {
  const mark = FunctionCustom.isTypeDriverLed(root_type)
    ? 'swv3'
    : root_type === ROOT_TYPE_WALL_SWITCH_V3 && 'led_swv3';
  return (
    !!mark &&
    devices.some(({ id }) => {
      const device = getDeviceById(id);
      return !!device && !!extraOf(device)[mark];
    })
  );
}
