import type { DeviceRecord, Id } from '../app/records';
import { currentUser } from '../app/session';
import { extraOf } from '../device/extraOf';

/** How far a person wants a door opened with one press. */
export interface OpenPreset {
  /** percent */
  num: number;
  isEnable: boolean;
}

export const presetKey = (userId: Id) => `${userId}_pcn_open`;

export const presetOf = (door: DeviceRecord): OpenPreset | undefined =>
  (extraOf(door).openPcn1 as Record<string, OpenPreset> | undefined)?.[
    presetKey(currentUser()?.id ?? '')
  ];

/** The percentage of the button; undefined when this person does not want one. */
export function openPercentOf(door: DeviceRecord): number | undefined {
  const preset = presetOf(door);
  return preset?.isEnable ? preset.num : undefined;
}
