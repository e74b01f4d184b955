import * as kind from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { DeviceStatus } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import { checkChangeIconDevice, filterListDeviceRoot } from '../../device/helpers';
import { getAllDeviceByRoom } from '../../device/lookup';

type Device = DeviceRecord;
type Test = (device: Device) => boolean;

const isKind =
  (...kinds: string[]): Test =>
  ({ root_type }) =>
    kinds.includes(root_type);
const among =
  (isOne: (rootType: string) => boolean): Test =>
  ({ root_type }) =>
    isOne(root_type);
const channel =
  (rootType: string, type: string): Test =>
  (device) =>
    device.root_type === rootType && device.type === type;

/** Names for new devices; the first that fits. Those with a number count all devices of the house. */
const rules: readonly [Test, TextKey][] = [
  [isKind(kind.ROOT_TYPE_FENAR_LED), 'newName.led'],
  [isKind(kind.ROOT_TYPE_DRIVER_LED), 'newName.mainLed'],
  [isKind(kind.ROOT_TYPE_SW_DRIVER_LED), 'newName.ledSwitch'],
  [isKind(kind.ROOT_TYPE_KNOB_DRIVER_LED), 'newName.knob'],
  [isKind(kind.ROOT_TYPE_DALI_MASTER), 'newName.daliMaster'],
  [channel(kind.ROOT_TYPE_THIEF, kind.TYPE_SWITCH), 'newName.output'],
  [channel(kind.ROOT_TYPE_THIEF, 'thief'), 'newName.antiTheft'],
  [channel(kind.ROOT_TYPE_RADA, kind.TYPE_SWITCH), 'newName.output'],
  [channel(kind.ROOT_TYPE_RADA, 'thief'), 'newName.presence'],
  [isKind(kind.ROOT_TYPE_RADA_WC), 'newName.bathroomHeater'],
  [among(FunctionCustom.isTypeShock), 'newName.shock'],
  [isKind(kind.ROOT_TYPE_SWINPUT, kind.ROOT_TYPE_SWINPUT_V2), 'newName.input'],
  [
    isKind(kind.ROOT_TYPE_SOCKET_SWITCH, kind.ROOT_TYPE_SOCKET_SWITCH_V2, kind.ROOT_TYPE_JX_02),
    'newName.socket',
  ],
  [among(FunctionCustom.isSwLed), 'newName.lamp'],
  [isKind(kind.ROOT_TYPE_ELECTRIC_METER), 'newName.meterWithSwitch'],
  [isKind(kind.ROOT_TYPE_CURTAIN_CONTROLLER), 'newName.curtain'],
  [isKind(kind.ROOT_TYPE_ATM_WIFI_V3), 'newName.breaker'],
  [isKind(kind.ROOT_TYPE_ELECTRIC_K_METER), 'newName.meter'],
  [isKind(kind.ROOT_TYPE_FAN_OEM_AC), 'newName.fanAc'],
  [isKind(kind.ROOT_TYPE_FAN_OEM_IR), 'newName.fanIr'],
  [isKind(kind.ROOT_TYPE_FAN_OEM_DC), 'newName.fanDc'],
  [isKind(kind.ROOT_TYPE_STAIR_LED_2_LINES), 'newName.stairLed'],
];

/** What the channels of a bathroom switch switch, and the icons for that. */
const bathroom: Partial<Record<string, [TextKey, icon: number]>> = {
  1: ['newName.bathLamp', 14],
  2: ['newName.bathFan', 64],
  3: ['newName.bathHeater', 16],
};
const isBathSwitch = ({ root_type }: Device) =>
  FunctionCustom.isTypeWCSwitch(root_type) || FunctionCustom.isTypeWCLan(root_type);

const isPlainSwitch = ({ root_type }: Device) =>
  FunctionCustom.isTypeSwitch(root_type) &&
  !FunctionCustom.isTypeATM(root_type) &&
  root_type !== kind.ROOT_TYPE_FAN_WIFI;

function nameFor(device: Device, number: number): Partial<Device> {
  if (FunctionCustom.isTypeBuoy(device.root_type)) return {};
  const rule = rules.find(([fits]) => fits(device));
  if (rule) return { name: translate(rule[1], { number }) };
  if (isBathSwitch(device)) {
    const [name, type_user] = bathroom[device.index_in_root] ?? [];
    return name ? { name: translate(name), type_user } : {};
  }
  return isPlainSwitch(device) ? { name: translate('newName.switch', { number }) } : {};
}

/** Gives the channels of a new device the names that people would give them. */
export function nameNewDevice(
  records: readonly Device[],
  rooms: readonly RoomRecord[] | null | undefined,
): Device[] {
  const rootId = records[0]?.root_id;
  // The rooms may hold the new ones already.
  const others = (rooms ?? []).flatMap(({ devices }) =>
    filterListDeviceRoot(devices).filter(({ root_id }) => !equalVal(root_id, rootId)),
  ).length;
  return records.map((record, index) => ({
    ...record,
    // It has just answered.
    status: DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP,
    ...nameFor(record, others + index + 1),
  }));
}

const isSensorWithOutputs = isKind(kind.ROOT_TYPE_THIEF, kind.ROOT_TYPE_RADA);
const hasFreeIcon = isKind(kind.ROOT_TYPE_FENAR_LED, kind.ROOT_TYPE_FAN_WIFI);

/** May the person choose a picture for this channel? */
export const canChangeIcon = (device: Device): boolean =>
  isSensorWithOutputs(device)
    ? device.type === kind.TYPE_SWITCH
    : hasFreeIcon(device) || checkChangeIconDevice(device);

/** Can it be switched on and off, to see which one it is? */
export const canTest = (device: Device): boolean =>
  !FunctionCustom.isDeviceDisableTurn(device.root_type) &&
  FunctionCustom.isTypeSwitch(device.root_type) &&
  !FunctionCustom.isTypeFanOem(device.root_type) &&
  !isSensorWithOutputs(device) &&
  device.root_type !== kind.ROOT_TYPE_ELECTRIC_K_METER;

export const isFirstOfHouse = (rootId: string, rooms: readonly RoomRecord[] | null): boolean =>
  !!rooms && getAllDeviceByRoom(rooms).every(({ root_id }) => equalVal(root_id, rootId));
