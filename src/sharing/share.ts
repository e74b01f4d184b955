import type { DeviceRecord, HouseRecord, Id, Reply, RoomRecord, UserRecord } from '../app/records';
import { Unanswered } from '../app/server/exchange';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { getAllDeviceByRoom } from '../device/lookup';
import { deleteMultiDevice } from '../device/requests';
import { isOwenDevice } from '../device/rights';
import { devicesOfHouse } from '../house/received';
import { grantAccess, letIn } from './access';
import { endControl, endShares } from './ending';
import { mayControl } from './holders';
import { type Leftover, livesElsewhere } from './leftovers';
import { rightsOf } from './permissions';
import type { Recipient } from './recipients';
import {
  getInfoByPhone,
  type Rights,
  shareDevices,
  shareHome,
  shareRoom,
  updateSharePermission,
} from './requests';
import type { SharedUser } from './slices';

/** The account of a recipient, looked up when the form has not done so yet. */
export const accountOf = async ({ account, field }: Recipient): Promise<UserRecord> =>
  account ?? (await getInfoByPhone('phone' in field ? field.phone : field.email)).data;

/** Shares devices with somebody: on the maker's server, and in the other clouds where some of them live. */
export async function shareDevice(
  devices: readonly DeviceRecord[],
  to: Recipient,
  rights?: Rights,
): Promise<Partial<Reply>> {
  // Who may not open a lock gets no key to it.
  const isUser = !rights || !('permission' in rights) || mayControl(rights);
  const elsewhere = isUser ? devices.filter(livesElsewhere) : [];
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  const reply = await shareDevices(devices, to, rights);
  if (!person) return reply;
  try {
    for (const device of elsewhere) await grantAccess(device, person);
  } catch (error) {
    // He may have his key. Ended now, nobody could take it back: his phone notes it once he has the lock.
    if (error instanceof Unanswered) throw translate('share.keyUnheard');
    const shares = devices.map(({ id }) => ({ user_id: person.id, device_id: id }));
    const end = () => deleteMultiDevice(shares, currentUser() as UserRecord);
    await endShares([{ devices, person }], end).catch(() => {});
    throw error;
  }
  return reply;
}

/** Changes what somebody may do with a device that is shared with him. Gives what he may still have. */
export async function changeRights(
  device: DeviceRecord,
  person: SharedUser,
  keys: readonly string[],
): Promise<Leftover[]> {
  await updateSharePermission(person.id, device.id, keys);
  const may = mayControl({ ...person, permission: keys });
  if (!livesElsewhere(device) || may === mayControl(person)) return [];
  if (!may) return endControl(device, person);
  try {
    await letIn(device, person);
  } catch (error) {
    if (error instanceof Unanswered) throw translate('share.keyUnheard');
    const before = rightsOf(person).map(String);
    await updateSharePermission(person.id, device.id, before).catch(() => {});
    throw error;
  }
  return [];
}

const elsewhereIn = async (houseId: Id) => (await devicesOfHouse(houseId)).filter(livesElsewhere);

/** Lets somebody use what was just shared in other clouds too. Gives the names of what he cannot use yet. */
async function grantEach(devices: readonly DeviceRecord[], person: UserRecord): Promise<string[]> {
  const answers = await Promise.allSettled(devices.map((device) => grantAccess(device, person)));
  return devices.flatMap(({ name }, place) =>
    answers[place]?.status === 'rejected' ? [name] : [],
  );
}

/** Shares houses with all that is in them. Gives the names of the devices that he cannot use yet. */
export async function shareHouses(
  houses: readonly HouseRecord[],
  to: Recipient,
  share_permission: number,
): Promise<string[]> {
  const elsewhere = (await Promise.all(houses.map(({ id }) => elsewhereIn(id)))).flat();
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  await shareHome(houses, to, share_permission);
  return person ? grantEach(elsewhere, person) : [];
}

/** The same for all that stands in some rooms now. */
export async function shareRooms(rooms: readonly RoomRecord[], to: Recipient): Promise<string[]> {
  const elsewhere = getAllDeviceByRoom(rooms).filter(livesElsewhere).filter(isOwenDevice);
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  await shareRoom(rooms, to);
  return person ? grantEach(elsewhere, person) : [];
}
