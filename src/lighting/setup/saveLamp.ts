import { LED_CHILD, LED_ROOT } from '../../app/constants/kinds';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord, Numeric, UserRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { DevicePlace } from '../../device/family';
import { getRootIdByPeripheral } from '../../device/helpers/bluetoothNames';
import { getListDeviceDriverLedByRoot } from '../../device/helpers/ledGroups';
import { getDeviceListByRootID } from '../../device/lookup';
import type { Registrar, Registration } from '../../device/newDevice';
import { showNewDevices } from '../../device/newDevices';
import { addFirstScenes } from '../firstScenes';
import { type LampPlace, nameLamp, registerLamp } from '../lampRecords';
import { countsFromZero, findMissingIndex, type LedNetwork, wifiOf } from './networks';
import { type LampNotes, reservePlace, usedIndexes } from './usedIndexes';

/** The records of a lamp switch that is already in the house. Empty for lamps: they are always added as new devices. */
const knownSwitch = (rootId: string): DeviceRecord[] =>
  FunctionCustom.isTypeSwitchDriverLedByRootId(rootId) ? getDeviceListByRootID(rootId) : [];

/**
 * The network that a lamp switch belonged to before its reset. The switch must rejoin it, because its MQTT topic
 * depends on the network.
 */
export function formerNetwork(found: ScannedDevice): LedNetwork | undefined {
  const [root] = knownSwitch(getRootIdByPeripheral(found));
  if (!root) return;
  const { netkey, uuid } = extraOf(root) as { netkey: Numeric; uuid?: Numeric };
  return { netkey: String(netkey), uuid, root, members: getListDeviceDriverLedByRoot(root) };
}

/** Registers a lamp that has joined its network, and names it. Only the root of a network is named by the user. */
export async function saveLamp(user: UserRecord, rootId: string, place: LampPlace, room?: string) {
  const known = knownSwitch(rootId);
  for (const record of known)
    await changeDataExtra(record, (extra) => {
      Object.assign(extra, place);
    });
  if (known.length > 0) return { records: known, isNamed: true };

  const records = await registerLamp(user, rootId, place);
  showNewDevices(records);
  const [lamp] = records;
  const isRoot = place.ledRole === LED_ROOT;
  if (lamp && isRoot) await addFirstScenes(lamp.id);
  // If this fails, the lamp is still registered, but keeps the server's default name.
  else if (lamp) await nameLamp(user, lamp, place, undefined, room).catch(flashMessageShowError);
  return { records, isNamed: !isRoot };
}

const registrationOf = (place: LampPlace, room?: string): Registration => ({
  by: 'lamp',
  notes: { place, room } satisfies LampNotes,
});

export const lampRegistrar: Registrar = async ({ rootId }, { place, room }: LampNotes) => {
  const user = currentUser();
  if (!user) return [];
  if (place.ledRole === LED_CHILD) reservePlace(rootId, place);
  const { records, isNamed } = await saveLamp(user, rootId, place, room);
  return isNamed ? [] : records;
};

/** Whether a new lamp or lamp switch becomes the root of a network. */
export const becomesRoot = ({ root }: LedNetwork, kind: string): boolean =>
  !root || FunctionCustom.isTypeSwitchDled(kind);

/** The keys, index and role that a new lamp or lamp switch gets in a network. */
export function placeIn(network: LedNetwork, kind: string, rootId?: string): DevicePlace {
  const { netkey, uuid, root } = network;
  const isFromZero = countsFromZero(root, { root_type: kind });
  const isRoot = becomesRoot(network, kind);
  const index = isRoot ? 0 : findMissingIndex(usedIndexes(network, isFromZero, rootId), isFromZero);
  return {
    netkey,
    uuid,
    index,
    wifi: wifiOf(network),
    registrationIn(ssid) {
      const place = { netkey, uuid, index, ledRole: isRoot ? LED_ROOT : LED_CHILD, ssid };
      return registrationOf(place, root?.room_id);
    },
  };
}
