import { KEY_ALL_PERMISSION_ACCEPTED, KEY_PERMISSION_CONTROL } from '../app/constants/roles';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, UserRecord } from '../app/records';
import { appStore } from '../app/store';
import { getListUserHasDevice } from '../device/requests';
import { devicesOfHouse } from '../house/received';
import { type Entitled, rightsOf } from './permissions';
import { getInfoByPhone, loadSharedHouses } from './requests';

/** Somebody as the server's lists name him: those of houses leave out his id. */
export interface Person {
  id?: Id;
  phone?: string;
  email?: string;
}

export const isSamePerson = (one: Person, other: Person) =>
  (!!one.id && equalVal(one.id, other.id)) ||
  (!!one.phone && one.phone === other.phone) ||
  (!!one.email && one.email === other.email);

/** Do these rights let somebody use the device? Who was given none in particular has the usual ones. */
export const mayControl = (person: Entitled) =>
  !person.permission ||
  rightsOf(person).some(
    (key) => key === KEY_PERMISSION_CONTROL || key === KEY_ALL_PERMISSION_ACCEPTED,
  );

/** Is the device itself shared with this person, not only its house? */
export const isSharedWith = async (deviceId: string, person: Person) =>
  (await getListUserHasDevice(deviceId, 'share')).some((one) => isSamePerson(one, person));

/** Everybody who may use a device, because it is shared with him or the house in which it is. */
export async function holdersOf(device: Pick<DeviceRecord, 'id'>): Promise<Person[]> {
  const people: Person[] = (await getListUserHasDevice(device.id, 'share')).filter(mayControl);
  await loadSharedHouses();
  const members = appStore.getState().house.listHouseShared ?? [];
  for (const house of new Set(members.map(({ id }) => String(id)))) {
    if (!(await devicesOfHouse(house)).some(({ id }) => equalVal(id, device.id))) continue;
    for (const { id, phone, email } of members)
      if (equalVal(id, house)) people.push({ phone, email });
  }
  return people.filter(
    (one, place) => people.findIndex((other) => isSamePerson(one, other)) === place,
  );
}

export const accountsOf = (people: readonly Person[]): Promise<UserRecord[]> =>
  Promise.all(
    people.map(async ({ phone, email }) => (await getInfoByPhone(phone || (email ?? ''))).data),
  );
