import { GATEWAY_NEW_ESP_TYPE, ROOT_TYPE_GATEWAY_V2 } from '../app/constants/kinds';
import { metaKeyPasswordDoor, passwordGate } from '../app/constants/metaKeys';
import { FlagGlobal } from '../app/flags';
import { equalVal, fieldsOf, isTextEmpty } from '../app/helpers/values';
import type { DeviceRecord, Id, RoomRecord } from '../app/records';
import { Secure } from '../app/secure';
import { currentUser } from '../app/session';
import { openCameraInfo } from './cameraInfo';
import { FunctionCustom } from './FunctionCustom';
import { familyOf } from './family';
import { firmwareReader } from './firmware';
import {
  isDeviceLanSupportNewCodeUpdateBluetooth,
  isSupportControlOffline,
} from './helpers/abilities';
import { isOf } from './kinds';
import { fieldsOfServer, serversWord } from './knowing';
import { isDeviceLanChild } from './lan/gateway';
import { getAllDeviceByRoom } from './lookup';
import { metaEntry } from './metaEntry';

/**
 * What the server decides about a record: its place, its name, its topics, what the person may do. Who
 * knows the other fields best, the families say (`knowing.ts`); of the rest the phone knows more, from the device
 * itself: the server's value only fills an empty one.
 */
export const ARRAY_KEY_UPDATE_OBJECT: readonly (keyof DeviceRecord)[] = [
  'name',
  'type',
  'type_user',
  'room_id',
  'room_name',
  'index_in_room',
  'num_device',
  'index_root',
  'suggest',
  'index_suggest',
  'is_hidden',
  'topicsub',
  'topicpub',
  'root_extra',
  'data_extra',
  'meta',
  'camera_info',
  'camera_extra',
  'device_role',
  'share_permission',
  'permission',
  'permissions',
  'limit_use',
  'confirm_turn',
  'enable_notify',
  'notify_offline',
  'gg_access',
  'state',
  'fw_extra',
  'timecreate',
  'timeconfig',
  'last_online',
  'timeactive',
  'warranty',
  'warranty_period',
  'warranty_view',
  'device_brands',
  'remote',
];

const decidedByServer: ReadonlySet<string> = new Set(ARRAY_KEY_UPDATE_OBJECT);

/** The server repeats some entries of `meta` in fields of the same name: keys, passwords, addresses. */
const isMetaEntry = (value: unknown, field: string) =>
  typeof value === 'object' &&
  value !== null &&
  (value as { meta_key?: string }).meta_key === field;

/** What the records said when the server was asked, where it knows best: what differs by now is newer. */
let asked = new Map<Id, Record<string, unknown>>();

/** The server is being asked for the devices of these rooms. */
export function houseAsked(rooms: readonly RoomRecord[] | null) {
  asked = new Map(
    getAllDeviceByRoom(rooms).map((device) => [
      device.id,
      Object.fromEntries(
        fieldsOfServer(familyOf(device.root_type)?.knows).map((field) => [field, device[field]]),
      ),
    ]),
  );
}

/** Takes what the server knows best, unless the device has said something else since the server was asked. */
function takeServersWord(device: DeviceRecord, sent: DeviceRecord) {
  const { knows = {} } = familyOf(sent.root_type) ?? {};
  const before = asked.get(device.id);
  for (const field of fieldsOfServer(knows)) {
    const word = serversWord(field, knows, sent);
    const isNewest = !before || before[field] === device[field];
    if (!isTextEmpty(word) && isNewest) fieldsOf(device)[field] = word;
  }
}

/** Brings what the server sent into the record that the phone already has. */
function mergeDevice(known: DeviceRecord, sent: DeviceRecord): DeviceRecord {
  const device = { ...known };
  const [fields, before, news] = [fieldsOf(device), fieldsOf(known), fieldsOf(sent)];
  // Most fields of a house are as they were: thousands of records are only read.
  for (const field in news) {
    const [was, now] = [before[field], news[field]];
    if (was === now) continue;
    if (!was || decidedByServer.has(field) || isMetaEntry(was, field) || isMetaEntry(now, field))
      fields[field] = now;
  }
  for (const field in before) {
    const was = before[field];
    if (was === undefined || news[field] !== undefined) continue;
    if (decidedByServer.has(field) || isMetaEntry(was, field)) fields[field] = undefined;
  }
  // The device may have told the phone before it told the server; no device goes back to the old code.
  if (equalVal(sent.isNewBleCode, 1)) device.isNewBleCode = 1;

  device.isScanBle = false;
  if (isSupportControlOffline(device)) device.isBleConnecting = false;
  else device.devicesBle = null;
  return device;
}

function parse(text: unknown): Record<string, unknown> | undefined {
  try {
    const value = JSON.parse(String(text ?? ''));
    return typeof value === 'object' && value !== null ? value : undefined;
  } catch {
    return undefined;
  }
}

/** The person's own password of a door or gate, with the id of its entry; 0 when he has none. */
function ownPassword(device: DeviceRecord): string | 0 {
  const keyOf = FunctionCustom.isTypeDoor(device.root_type) ? metaKeyPasswordDoor : passwordGate;
  const key = keyOf(currentUser()?.id ?? '', device.id);
  const entry = metaEntry(device, key);
  return entry?.value ? `${entry.value}_${entry.id}` : 0;
}

const isStreamCamera = isOf('streamCamera');
/** What the phone adds to a record before it is shown. */
function completeDevice(device: DeviceRecord) {
  if (device.root_type === ROOT_TYPE_GATEWAY_V2 && isDeviceLanSupportNewCodeUpdateBluetooth(device))
    device.root_type = GATEWAY_NEW_ESP_TYPE;
  const kind = device.root_type;
  device.aesKey ??= Secure.keyById(device.root_id);
  device.aesIV ??= Secure.ivById(device.root_id);
  if (FunctionCustom.isGateway(kind)) device.isDevicePendingConfig = 0;
  if (device.gatewayv2 && device.topicsub in FlagGlobal.listGatewayV2) device.gatewayv2 = true;
  if (isDeviceLanChild(kind)) device.topicPubGateway = `${device.topicsub}/ok`;
  if (FunctionCustom.isTypeDoor(kind) || FunctionCustom.isTypeGate(kind))
    device.pass = ownPassword(device);
  if (FunctionCustom.isTypeSlock(kind))
    device.macble = parse(metaEntry(device, 'slock_mac')?.value) ?? device.macble;
  // Unknown until the pump controller answers.
  if (FunctionCustom.isTypeBuoy(kind))
    Object.assign(device, { p1: -1, p2: -1, buoyState: -1, buoyMode: -1 });
  if (isStreamCamera(kind)) openCameraInfo(device);
  familyOf(kind)?.onLoad?.(device);
  // Its tile shows at once what is due.
  firmwareReader()?.updateDeviceVersionFromServer(device);
}

/**
 * The server's rooms with the server's devices in them, each completed by what the phone knows of it.
 * Neither list is changed; what the server no longer sends is gone.
 */
export function updateInfoDeviceFromServer(
  knownRooms: readonly RoomRecord[] | null,
  sentRooms: readonly RoomRecord[],
): RoomRecord[] {
  const known = new Map(getAllDeviceByRoom(knownRooms).map((device) => [device.id, device]));
  return sentRooms.map((room) => ({
    ...room,
    devices: (room.devices ?? []).map((sent) => {
      const before = known.get(sent.id);
      const device = before ? mergeDevice(before, sent) : { ...sent };
      takeServersWord(device, sent);
      completeDevice(device);
      return device;
    }),
  }));
}
