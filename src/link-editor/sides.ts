import { ACTION_ON } from '../app/constants/actions';
import {
  COLLECTION_TYPE_RADA_HEATER,
  COLLECTION_TYPE_WSGATE_GATE,
  COLLECTION_TYPE_WSGATE_GATEZOV,
  TYPE_COLLECTION_BUTTON_WITH_SWITCH,
  TYPE_LINK_TWO_ELECTRIC_METER,
} from '../app/constants/collections';
import {
  TYPE_COLLECTION_STAIR,
  TYPE_COLLECTION_SWITCH_GATE,
  TYPE_COLLECTION_SWITCH_SENSOR_MOTION,
} from '../app/constants/picker';
import type { DeviceRecord, Id } from '../app/records';
import type { CollectionRecord } from '../automation/records';
import { FunctionCustom } from '../device/kinds/FunctionCustom';
import { kindHasSort, kindOf } from '../device/kinds/kinds';
import { getDeviceById, getDeviceListByRootID } from '../device/records/lookup';

/** The devices of a link. */
export interface Sides {
  /** The device that the switches control, or that controls them. For a scene button, `select` is the pressed key. */
  device: DeviceRecord | null;
  /** the switches, each with its action in `select` */
  channels: readonly DeviceRecord[];
  /** identifies the linked channels that are no longer in the house; saving the link drops them */
  lostChannels: readonly string[];
  /** set if all buttons of a switch control the device: the root id of that switch */
  rootId?: string;
  /** the wall control of a gate */
  control: DeviceRecord | null;
}
export const noDevices: Sides = { device: null, channels: [], lostChannels: [], control: null };

declare module '../app/records' {
  interface DeviceRecord {
    /** only in the link editor: id of the device's condition on the server */
    id_stair?: Id;
  }
}

const detectsMotion = kindHasSort('motionSensor', 'stairSensor');
/** Whether a record belongs to a radar or alarm itself, not to its relay. */
const isSensorRecord = ({ root_type, type }: DeviceRecord) => type === root_type;
export const isRadar = (device: DeviceRecord) =>
  FunctionCustom.isTypeRada(device.root_type) && isSensorRecord(device);
export const isMotionSensor = (device: DeviceRecord) =>
  detectsMotion(device.root_type) ||
  isRadar(device) ||
  (FunctionCustom.isThief(device.root_type) && isSensorRecord(device));
const isRadioButton = kindHasSort('radioSceneButton');
export const isSceneButton = ({ root_type }: DeviceRecord) => isRadioButton(root_type);
/** A wall controller for gates. */
export const isGateControl = ({ root_type }: DeviceRecord) => !!kindOf(root_type)?.links?.gates;

/** How to find the device that controls the switches, by type of link. */
const controllers: Record<string, (device: DeviceRecord) => boolean> = {
  [COLLECTION_TYPE_RADA_HEATER]: isRadar,
  [TYPE_COLLECTION_SWITCH_SENSOR_MOTION]: isMotionSensor,
  [TYPE_COLLECTION_BUTTON_WITH_SWITCH]: isSceneButton,
};
const gateControls: unknown[] = [COLLECTION_TYPE_WSGATE_GATE, COLLECTION_TYPE_WSGATE_GATEZOV];

export const turnedOn = (device: DeviceRecord): DeviceRecord => ({ ...device, select: ACTION_ON });

/** The devices of a stored link. Sides whose only device is no longer in the house are empty. */
export function sidesOf(link: CollectionRecord): Sides {
  const { type: stored, condition = [], channels, lostChannels = [] } = link;
  if (channels) return { ...noDevices, channels, lostChannels };
  const type = String(stored ?? '');
  const found = condition.flatMap((entry) => {
    const device = getDeviceById(entry.device_id);
    return device ? [{ ...entry, device }] : [];
  });
  const lost = condition
    .map(({ device_id }) => String(device_id))
    .filter((id) => !found.some(({ device }) => device.id === id));
  if (type === TYPE_COLLECTION_STAIR)
    return {
      ...noDevices,
      channels: found.map(({ id, device, value }) => ({ ...device, id_stair: id, select: value })),
      lostChannels: lost,
    };
  const isController = controllers[type];
  if (isController) {
    const { device = null, value } = found.findLast((one) => isController(one.device)) ?? {};
    const switches = found.filter((one) => !isController(one.device));
    return {
      ...noDevices,
      device: device && isSceneButton(device) ? { ...device, select: value } : device,
      channels: switches.map((one) => turnedOn(one.device)),
      // The controller is stored first.
      lostChannels: device ? lost : lost.slice(1),
    };
  }
  const devices = found.map(({ device }) => device);
  if (gateControls.includes(type))
    return {
      ...noDevices,
      device: devices.findLast((device) => !isGateControl(device)) ?? null,
      control: devices.findLast(isGateControl) ?? null,
    };
  if (type === TYPE_LINK_TWO_ELECTRIC_METER) {
    const [channel, meter] = condition.map(({ device_id }) => getDeviceById(device_id));
    return { ...noDevices, device: meter ?? null, channels: channel ? [turnedOn(channel)] : [] };
  }
  // In the remaining types, all buttons of a switch control one device. Its condition has the key "turn".
  const isDriven = ({ key_cdt }: (typeof found)[number]) => key_cdt === 'turn';
  const [first] = condition;
  // Older gate links contain the gate's id instead of "turn".
  const isOld =
    type === TYPE_COLLECTION_SWITCH_GATE && !condition.some(({ key_cdt }) => key_cdt === 'turn');
  const driven = isOld
    ? getDeviceListByRootID(first?.key_cdt)[0]
    : found.findLast(isDriven)?.device;
  return {
    ...noDevices,
    device: driven ?? null,
    rootId: found.findLast((entry) => !isDriven(entry))?.device.root_id,
  };
}
