import { getRandomValues } from 'expo-crypto';
import { ROOT_TYPE_GATEWAY, ROOT_TYPE_WALL_SWITCH, TYPE_SWITCH } from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceMetaEntry, DeviceRecord, GatewayMeta, RoomRecord } from '../../app/records';
import { appStore } from '../../app/store';
import type { Frame } from '../family';
import { DeviceCmd } from '../frames/DeviceCmd';
import { SwitchCodes } from '../frames/SwitchCodes';
import { asks, isOf, kindOf } from '../kinds';
import { GatewayCodes } from './codes';

type Kind = string | null | undefined;
type Device = DeviceRecord | null | undefined;
type Rooms = readonly RoomRecord[] | null | undefined;

const isGatewayKind = isOf('gateway', 'wifiGateway');
/** A device behind a gateway. */
export const isDeviceLanChild = asks(({ road }) => road === 'gateway');
/** A gateway or a device behind one. */
export const isDeviceLan = (kind: Kind): boolean => isDeviceLanChild(kind) || isGatewayKind(kind);
/** A wall switch behind a gateway. */
export const isDeviceSwitchLan = asks(({ road, canTurn }) => road === 'gateway' && canTurn);

/** Takes its firmware in the update mode of its Bluetooth chip. */
export const isDeviceLanUpdateViaDfu = asks(({ firmware }) => firmware?.isViaDfu);
export const isDeviceUpdateViaDfu = (device: Device): boolean =>
  isDeviceLanUpdateViaDfu(device?.root_type) ||
  (!!kindOf(device?.root_type)?.firmware?.newSecond && !device?.newVer);

/** A wall switch that announces itself in the local network. */
export const isDeviceMdns = asks((row) => row.isAnnounced);

/** What was read from an entry, and the text it was read from: records are changed in place. */
const parsed = new WeakMap<DeviceMetaEntry, { text: string; meta: GatewayMeta | null }>();

function parseMeta(text: string): GatewayMeta | null {
  try {
    const meta = JSON.parse(text);
    return typeof meta === 'object' ? meta : null;
  } catch {
    return null;
  }
}

/** Keys and address of a device in its gateway's network; null when they are not known. */
export function getMetaDataGatewayTypeDevice(device: Device): Readonly<GatewayMeta> | null {
  const entry = isDeviceLanChild(device?.root_type)
    ? device?.gateway_child_info
    : device?.gateway_info;
  if (!entry?.value) return null;
  const known = parsed.get(entry);
  if (known?.text === entry.value) return known.meta;
  const meta = parseMeta(entry.value);
  parsed.set(entry, { text: entry.value, meta });
  return meta;
}
/** Of a device behind a gateway; none while it is not known. */
export const addressOf = (device: Device) => getMetaDataGatewayTypeDevice(device)?.device_addr;

/** The key of the code in every frame from and to a gateway. */
export const getRootTypeGateway = () => ROOT_TYPE_GATEWAY;

const roomsNow = (): Rooms => appStore.getState().room?.room;
const isGateway = (device: DeviceRecord) => isGatewayKind(device.root_type);

function findDevice(isMatch: (device: DeviceRecord) => boolean): DeviceRecord | null {
  for (const room of roomsNow() ?? []) {
    const match = room.devices.find(isMatch);
    if (match) return match;
  }
  return null;
}

export const getDeviceGateway = () => findDevice(isGateway);
export const getDeviceAnyTypeGateway = () => findDevice((device) => isDeviceLan(device.root_type));
export const getListGateway = (): DeviceRecord[] =>
  (roomsNow() ?? []).flatMap(({ devices }) => devices.filter(isGateway));
/** One on the test bench, which is in no house, looks after itself. */
export const getGateWayOfDeviceChild = (child: DeviceRecord) =>
  findDevice((device) => isGateway(device) && equalVal(device.topicsub, child.topicsub)) ??
  (isGateway(child) ? child : null);
export const getGatewayByTopicSub = (topic: string) =>
  findDevice((device) => isGateway(device) && device.topicsub === topic);

const byAddress = new WeakMap<readonly DeviceRecord[], Map<unknown, DeviceRecord[]>>();

/** A room's devices by their address. A change of a record replaces the list of its room. */
function addressesOf(devices: readonly DeviceRecord[]) {
  let index = byAddress.get(devices);
  if (!index) {
    index = new Map();
    for (const device of devices) {
      const meta = getMetaDataGatewayTypeDevice(device);
      if (!meta) continue;
      const known = index.get(meta.device_addr);
      if (known) known.push(device);
      else index.set(meta.device_addr, [device]);
    }
    byAddress.set(devices, index);
  }
  return index;
}

/**
 * All channels with an address. Two gateways of a house may use the same addresses: name the gateway
 * wherever it is known.
 */
export function getDevicesAtAddress(rooms: Rooms, address: number, gateway?: Device) {
  const found = (rooms ?? []).flatMap(({ devices }) => addressesOf(devices).get(address) ?? []);
  return gateway ? found.filter(({ topicsub }) => topicsub === gateway.topicsub) : found;
}

const isChannel = (index: number) => (device: DeviceRecord) =>
  Number.parseInt(device.index_in_root, 10) === index + 1;

/** `index` counts the channels from 0. */
export const getDeviceByIndexAndDeviceAddr = (index: number, address: number) =>
  getDevicesAtAddress(roomsNow(), address).find(isChannel(index)) ?? null;
export const getDeviceByIndexAndDeviceAddrAndGateway = (
  index: number,
  address: number,
  gateway: DeviceRecord,
) => getDevicesAtAddress(roomsNow(), address, gateway).find(isChannel(index)) ?? null;
export const getDeviceByIndexAndDeviceAddrNew = (
  index: number,
  address: number,
  devices: readonly DeviceRecord[],
) => (addressesOf(devices).get(address) ?? []).find(isChannel(index)) ?? null;

export const getDeviceByAddressInListChild = (
  address: string | number,
  devices: readonly DeviceRecord[],
): DeviceRecord | null =>
  devices.find((device) => {
    const meta = getMetaDataGatewayTypeDevice(device);
    return meta !== null && equalVal(meta.device_addr, address);
  }) ?? null;

/** One more than the highest address in the house, whichever gateway uses it; -1 when there is none. */
export function getNewAddrForNewLanByDevice(device: Device): number {
  if (!isDeviceLan(device?.root_type)) return -1;
  const highest = (roomsNow() ?? [])
    .flatMap(({ devices }) => devices)
    .map((record) => Number(addressOf(record)) || 0)
    .reduce((a, b) => Math.max(a, b), 0);
  return highest > 0 ? highest + 1 : -1;
}

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz';
const KEY_LENGTH = 16;
/** Bytes from here on are thrown away: they would make the first letters more likely. */
const FAIR_BYTES = 256 - (256 % LETTERS.length);

/** A new key of a gateway's network. */
export function getRandomKeyNetGateway(): string {
  let key = '';
  while (key.length < KEY_LENGTH)
    for (const byte of getRandomValues(new Uint8Array(KEY_LENGTH)))
      if (byte < FAIR_BYTES && key.length < KEY_LENGTH) key += LETTERS[byte % LETTERS.length];
  return key;
}
export const getNetAppKey = () => ({
  netkey: getRandomKeyNetGateway(),
  appkey: getRandomKeyNetGateway(),
});

const channelOf = (device: DeviceRecord) => Number.parseInt(device.index_in_root, 10);

/** The channels of a stair scene, as the gateway takes them. */
export const handlerDataSetContextDevices = (devices: readonly DeviceRecord[]) =>
  devices.map((device) => ({
    addr: addressOf(device),
    index: channelOf(device) - 1,
  }));

/** Devices with an address, under the keys of their gateway's network. */
function byNetwork(devices: readonly DeviceRecord[]) {
  const networks = new Map<string, { device: DeviceRecord; address: number }[]>();
  for (const device of devices) {
    const meta = getMetaDataGatewayTypeDevice(device);
    if (!meta?.device_addr) continue;
    const key = `${meta.netkey}_${meta.appkey}`;
    const members = networks.get(key) ?? [];
    members.push({ device, address: Number(meta.device_addr) });
    networks.set(key, members);
  }
  return networks;
}

/** Which addresses each gateway has to be asked for. Send through `device`. */
export function groupDeviceLanByNetKeyAppKey(
  devices: readonly DeviceRecord[],
): Record<string, { device: DeviceRecord; addrs: number[] }> {
  const groups: Record<string, { device: DeviceRecord; addrs: number[] }> = {};
  for (const [key, members] of byNetwork(devices)) {
    const device = members[0]?.device;
    if (device) groups[key] = { device, addrs: [...new Set(members.map((one) => one.address))] };
  }
  return groups;
}

export interface AddressActions {
  addr: number;
  acts: number[];
}
/** One frame's worth of commands. Send it through `device`. */
interface LanGroup {
  device: DeviceRecord;
  deviceListWithAddrAndActions: AddressActions[];
}

/** A gateway takes no more addresses in one frame. */
const MOST_ADDRESSES = 25;

function groupActions(
  devices: readonly DeviceRecord[],
  actionOf: (device: DeviceRecord) => number,
): Record<string, LanGroup> {
  const groups: Record<string, LanGroup> = {};
  for (const [key, members] of byNetwork(devices)) {
    const device = members[0]?.device;
    if (!device) continue;
    const actions = new Map<number, number[]>();
    for (const member of members) {
      const acts = actions.get(member.address) ?? [];
      acts.push(actionOf(member.device));
      actions.set(member.address, acts);
    }
    const sorted = [...actions].sort(([a], [b]) => a - b).map(([addr, acts]) => ({ addr, acts }));
    for (let from = 0; from < sorted.length; from += MOST_ADDRESSES)
      groups[`${key}_${from / MOST_ADDRESSES + 1}`] = {
        device,
        deviceListWithAddrAndActions: sorted.slice(from, from + MOST_ADDRESSES),
      };
  }
  return groups;
}

const ON = 1;
const OFF = 2;
const actionCode = (device: DeviceRecord, choice: number) => (channelOf(device) - 1) * 2 + choice;

/** Switches all devices on, or all off. */
export const groupDeviceLanForTurn = (devices: readonly DeviceRecord[], on: boolean) =>
  groupActions(devices, (device) => actionCode(device, on ? ON : OFF));

/** Gives each device the action that was chosen for it in a scene (`select`). */
const isDoor = isOf('door');
export const groupDeviceLanForCollection = (
  devices: readonly DeviceRecord[],
  withoutDoors = false,
) =>
  groupActions(
    devices.filter(
      ({ root_type }) => isDeviceLan(root_type) && !(withoutDoors && isDoor(root_type)),
    ),
    (device) => actionCode(device, Number(device.select)),
  );

/** Gateway switches speak the words of Wi-Fi switches once their frames are translated. */
export const convertTypeLanToRootTypeWifi = (device: DeviceRecord): string =>
  device.type === TYPE_SWITCH ? ROOT_TYPE_WALL_SWITCH : device.root_type;

/** Whether a value, taken as text, is JSON. */
export function isJson(value: unknown): boolean {
  try {
    JSON.parse(String(value));
    return true;
  } catch {
    return false;
  }
}

const wifiCodes = new Map<unknown, number>([
  [GatewayCodes.INFO_GATEWAY_CHILD, DeviceCmd.CODE_GET_ESP_INFO],
  [GatewayCodes.INFO_GATEWAY_CHILD_V2, DeviceCmd.CODE_GET_ESP_INFO],
  [GatewayCodes.INFO_GATEWAY_CHILD_V2_VERSION, DeviceCmd.CODE_GET_ESP_INFO],
  [GatewayCodes.INFO_GATEWAY_CHILD_V2_POWER, DeviceCmd.CODE_GET_ESP_INFO],
  [GatewayCodes.INFO_GATEWAY_CHILD_RESPONSE_AUTO, DeviceCmd.CODE_ESP_ONLINE],
  [GatewayCodes.CONTROL, SwitchCodes.SWITCH_CONTROL_DEVICE],
  [GatewayCodes.SET_STATE_POWER, SwitchCodes.SWITCH_SETTING_POWER_ON],
]);

/** Adds the code under which a Wi-Fi switch says the same, so that the switches' reply handler reads it. */
export function convertCmdLanToCmdWifi(device: DeviceRecord, frame: Frame): Frame {
  const code = wifiCodes.get(frame[ROOT_TYPE_GATEWAY]);
  if (code !== undefined && device.type === TYPE_SWITCH)
    frame[convertTypeLanToRootTypeWifi(device)] = code;
  return frame;
}
