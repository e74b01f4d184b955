import { KEY_PERMISSION_CONTROL } from '../app/constants/roles';
import type { DeviceRecord, HouseRecord, Reply, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { familyOf } from '../device/family';
import { getAllDeviceByRoom } from '../device/lookup';
import { deleteMultiDevice } from '../device/requests';
import type { Recipient } from './recipients';
import { getInfoByPhone, type Rights, shareDevices, shareHome } from './requests';

/** The account of a recipient, looked up when the form has not done so yet. */
export const accountOf = async ({ account, field }: Recipient): Promise<UserRecord> =>
  account ?? (await getInfoByPhone('phone' in field ? field.phone : field.email)).data;

const livesElsewhere = ({ root_type }: DeviceRecord) => !!familyOf(root_type)?.sharing?.grant;
const grant = (device: DeviceRecord, person: UserRecord) =>
  familyOf(device.root_type)?.sharing?.grant?.(device, person);

/** Shares devices with somebody: on the maker's server, and in the other clouds where some of them live. */
export async function shareDevice(
  devices: readonly DeviceRecord[],
  to: Recipient,
  rights?: Rights,
): Promise<Reply> {
  // Who may not open a lock gets no key to it.
  const mayControl =
    !rights || !('permission' in rights) || rights.permission.includes(KEY_PERMISSION_CONTROL);
  const elsewhere = mayControl ? devices.filter(livesElsewhere) : [];
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  const reply = await shareDevices(devices, to, rights);
  if (!person) return reply;
  try {
    for (const device of elsewhere) await grant(device, person);
  } catch (error) {
    const shares = devices.map(({ id }) => ({ user_id: person.id, device_id: id }));
    await deleteMultiDevice(shares, currentUser() as UserRecord).catch(() => {});
    throw error;
  }
  return reply;
}

/** Shares houses with all that is in them. Gives the names of the devices that he cannot use yet. */
export async function shareHouses(
  houses: readonly HouseRecord[],
  to: Recipient,
  share_permission: number,
): Promise<string[]> {
  const elsewhere = houses.flatMap(({ rooms }) => getAllDeviceByRoom(rooms)).filter(livesElsewhere);
  const person = elsewhere.length > 0 ? await accountOf(to) : undefined;
  await shareHome(houses, to, share_permission);
  if (!person) return [];
  const answers = await Promise.allSettled(elsewhere.map((device) => grant(device, person)));
  return elsewhere.flatMap(({ name }, place) =>
    answers[place]?.status === 'rejected' ? [name] : [],
  );
}
