import type { DeviceRecord, HouseRecord, Id, Reply, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { familyOf } from '../device/family';
import { deleteMultiDevice } from '../device/requests';
import { devicesOfHouse } from '../house/received';
import { endControl, endShares } from './ending';
import { accountsOf, mayControl } from './holders';
import { type Leftover, livesElsewhere } from './leftovers';
import { rightsOf } from './permissions';
import type { Recipient } from './recipients';
import {
  getInfoByPhone,
  type Rights,
  shareDevices,
  shareHome,
  updateSharePermission,
} from './requests';
import type { SharedUser } from './slices';

/** The account of a recipient, looked up when the form has not done so yet. */
export const accountOf = async ({ account, field }: Recipient): Promise<UserRecord> =>
  account ?? (await getInfoByPhone('phone' in field ? field.phone : field.email)).data;

const grant = (device: DeviceRecord, person: UserRecord) =>
  familyOf(device.root_type)?.sharing?.grant?.(device, person);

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
    for (const device of elsewhere) await grant(device, person);
  } catch (error) {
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
    for (const account of await accountsOf([person])) await grant(device, account);
  } catch (error) {
    const before = rightsOf(person).map(String);
    await updateSharePermission(person.id, device.id, before).catch(() => {});
    throw error;
  }
  return [];
}

const elsewhereIn = async (houseId: Id) => (await devicesOfHouse(houseId)).filter(livesElsewhere);

/** Shares houses with all that is in them. Gives the names of the devices that he cannot use yet. */
export async function shareHouses(
  houses: readonly HouseRecord[],
  to: Recipient,
  share_permission: number,
): Promise<string[]> {
  const elsewhere = (await Promise.all(houses.map(({ id }) => elsewhereIn(id)))).flat();
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  await shareHome(houses, to, share_permission);
  if (!person) return [];
  const answers = await Promise.allSettled(elsewhere.map((device) => grant(device, person)));
  return elsewhere.flatMap(({ name }, place) =>
    answers[place]?.status === 'rejected' ? [name] : [],
  );
}
