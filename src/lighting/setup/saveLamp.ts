import { LED_ROOT } from '../../app/constants/kinds';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord, Id, Numeric, UserRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { getRootIdByPeripheral } from '../../device/helpers/bluetoothNames';
import { getListDeviceDriverLedByRoot } from '../../device/helpers/ledGroups';
import { addMultiDataTopicLed } from '../../device/ledScenes';
import { getDeviceListByRootID } from '../../device/lookup';
import type { Registrar, Registration } from '../../device/registrars';
import { type LampPlace, nameLamp, registerLamp } from '../lampRecords';
import type { LedNetwork } from './networks';

/** Records of a switch of lamps that the house knows. Lamps themselves always begin anew. */
export const knownSwitch = (rootId: string): DeviceRecord[] =>
  FunctionCustom.isTypeSwitchDriverLedByRootId(rootId) ? getDeviceListByRootID(rootId) : [];

/** The network that a switch has led before it was reset: it is heard in the topic of this one alone. */
export function formerNetwork(found: ScannedDevice): LedNetwork | undefined {
  const [root] = knownSwitch(getRootIdByPeripheral(found));
  if (!root) return;
  const { netkey, uuid } = extraOf(root) as { netkey: Numeric; uuid?: Numeric };
  return { netkey: String(netkey), uuid, root, members: getListDeviceDriverLedByRoot(root) };
}

/**
 * Takes a lamp that has been told its place into the house. Only who leads a new network is left for the person
 * to name.
 */
export async function saveLamp(user: UserRecord, rootId: string, place: LampPlace, room?: Id) {
  const known = knownSwitch(rootId);
  for (const record of known)
    await changeDataExtra(record, (extra) => {
      Object.assign(extra, place);
    });
  if (known.length > 0) return { records: known, isNamed: true };

  const records = await registerLamp(user, rootId, place);
  const [lamp] = records;
  const leads = place.ledRole === LED_ROOT;
  if (lamp && leads) await addMultiDataTopicLed(user, lamp.id, lamp);
  // It is in the house all the same, under the server's name.
  else if (lamp) await nameLamp(user, lamp, place, undefined, room).catch(flashMessageShowError);
  return { records, isNamed: !leads };
}

interface LampNotes {
  place: LampPlace;
  /** in which the others are */
  room?: Id;
}

export const registrationOf = (place: LampPlace, room?: Id): Registration => ({
  by: 'lamp',
  notes: { place, room } satisfies LampNotes,
});

export const lampRegistrar: Registrar = async ({ rootId }, { place, room }: LampNotes) => {
  const user = currentUser();
  if (!user) return [];
  const { records, isNamed } = await saveLamp(user, rootId, place, room);
  return isNamed ? [] : records;
};
