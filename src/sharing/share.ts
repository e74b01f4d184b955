import { KEY_PERMISSION_CONTROL } from '../app/constants/roles';
import type { DeviceRecord, HouseRecord, Id, Reply, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { familyOf } from '../device/family';
import { deleteMultiDevice } from '../device/requests';
import { devicesOfHouse } from '../house/received';
import type { Recipient } from './recipients';
import { deleteHomeShared, getInfoByPhone, type Rights, shareDevices, shareHome } from './requests';

/** The account of a recipient, looked up when the form has not done so yet. */
export const accountOf = async ({ account, field }: Recipient): Promise<UserRecord> =>
  account ?? (await getInfoByPhone('phone' in field ? field.phone : field.email)).data;

/** in the cloud of its maker too */
export const livesElsewhere = ({ root_type }: DeviceRecord) =>
  !!familyOf(root_type)?.sharing?.grant;
const grant = (device: DeviceRecord, person: UserRecord) =>
  familyOf(device.root_type)?.sharing?.grant?.(device, person);
/** The person can no longer use the device there. */
export const withdraw = (device: DeviceRecord, personId: Id) =>
  familyOf(device.root_type)?.sharing?.withdraw?.(device, personId);

/** Shares devices with somebody: on the maker's server, and in the other clouds where some of them live. */
export async function shareDevice(
  devices: readonly DeviceRecord[],
  to: Recipient,
  rights?: Rights,
): Promise<Partial<Reply>> {
  // Who may not open a lock gets no key to it.
  const mayControl =
    !rights || !('permission' in rights) || rights.permission.includes(KEY_PERMISSION_CONTROL);
  const elsewhere = mayControl ? devices.filter(livesElsewhere) : [];
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  const reply = await shareDevices(devices, to, rights);
  if (!person) return reply;
  const granted: DeviceRecord[] = [];
  try {
    for (const device of elsewhere) {
      await grant(device, person);
      granted.push(device);
    }
  } catch (error) {
    const shares = devices.map(({ id }) => ({ user_id: person.id, device_id: id }));
    await deleteMultiDevice(shares, currentUser() as UserRecord).catch(() => {});
    for (const device of granted) await withdraw(device, person.id)?.catch(() => {});
    throw error;
  }
  return reply;
}

const elsewhereIn = async (houseId: Id) => (await devicesOfHouse(houseId)).filter(livesElsewhere);

/** Ends the share of a house, and what the person can do with its devices in other clouds. */
export async function endHouseShare(house: HouseRecord) {
  const { id, phone, email } = house;
  const elsewhere = await elsewhereIn(id);
  const to: Recipient = { field: phone ? { phone } : { email: email ?? '' } };
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  await deleteHomeShared(house);
  if (person) for (const device of elsewhere) await withdraw(device, person.id);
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
  if (!person) return [];
  const answers = await Promise.allSettled(elsewhere.map((device) => grant(device, person)));
  return elsewhere.flatMap(({ name }, place) =>
    answers[place]?.status === 'rejected' ? [name] : [],
  );
}
