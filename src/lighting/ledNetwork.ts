import { LED_ROOT, ROOT_TYPE_DALI_MASTER, ROOT_TYPE_KNOB_DRIVER_LED } from '../app/constants/kinds';
import { equalVal, isTextEmpty } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { appStore, useAppSelector } from '../app/store';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import {
  getDeviceRootByRootChild,
  getListDeviceDriverLedByRoot,
} from '../device/helpers/ledGroups';

/**
 * The devices of a LED network share its key. Its root alone is on Wi-Fi: it takes the commands for all, and
 * knows each lamp by its index. A switch, knob or DALI master that leads a network is no lamp itself.
 */

type Device = DeviceRecord | null | undefined;

const isSwitch = ({ root_type }: DeviceRecord) => FunctionCustom.isTypeSwitchDled(root_type);
export const isNetRoot = (device: DeviceRecord): boolean =>
  device.root_type === ROOT_TYPE_DALI_MASTER || equalVal(extraOf(device).ledRole, LED_ROOT);
export const isSwitchRoot = (device: DeviceRecord): boolean =>
  isSwitch(device) && isNetRoot(device);

export const indexOfLamp = (device: DeviceRecord): number => Number(extraOf(device).index ?? 0);

/** Who takes the commands: a switch that leads the network, or else the lamp that does. */
export function commandRootOf(device: Device): DeviceRecord | null {
  if (!device) return null;
  if (isTextEmpty(extraOf(device).netkey)) return device;
  const roots = getListDeviceDriverLedByRoot(device).filter(isNetRoot);
  return roots.find(isSwitch) ?? roots[0] ?? null;
}

/** Whose rights count for the whole network, and who stands for it in lists of devices. */
export const leaderOf = (device: DeviceRecord): DeviceRecord | null =>
  getDeviceRootByRootChild(appStore.getState().room.room, device);

/** Who leads a network that takes in new lamps. */
export function rootForNewLamps(members: readonly DeviceRecord[]): DeviceRecord | null {
  const roots = members.filter(isNetRoot);
  return roots.find(({ root_type }) => root_type === ROOT_TYPE_KNOB_DRIVER_LED) ?? roots[0] ?? null;
}

/** New lamps have no place yet: they come last. */
const placeOf = ({ index_root }: DeviceRecord) => Number(index_root ?? Number.MAX_SAFE_INTEGER);

/** All devices of its network, in the order that their owner gave them. */
const membersOf = (device: Device): DeviceRecord[] =>
  getListDeviceDriverLedByRoot(device).sort((a, b) => placeOf(a) - placeOf(b));
const isLamp = (member: DeviceRecord) => !isSwitchRoot(member);
export const lampsOf = (device: Device): DeviceRecord[] => membersOf(device).filter(isLamp);

/** The same for a screen: each has a record of its own, which changes without that of the device. */
export function useMembers(device: Device): DeviceRecord[] {
  useAppSelector((state) => state.room.room);
  return membersOf(device);
}
export const useLamps = (device: Device) => useMembers(device).filter(isLamp);
