import { equalVal } from '../app/helpers/values';
import { type Affected, inQuery } from '../app/server/change';
import type { Update } from '../app/server/updates';
import { getDeviceById } from '../device/records/lookup';
import { type DeviceUser, deviceUsersQuery } from '../device/rights/users';
import { isSamePerson, isShareOf, type Person } from './person';
import { sharedDevicesQuery } from './requests';
import type { Request, ShareData } from './shareData';
import { fieldsOf } from './steps';

/** For `inQuery`: changes the matching entries, adds `added` if there are none, or removes them if `fields` is missing. */
export const withShare =
  <T extends object>(
    isMeant: (entry: T) => boolean,
    fields?: object,
    added?: object | false,
  ): Update<T[]> =>
  (list) => {
    const known = list.filter(isMeant);
    if (!fields) return known.length > 0 ? list.filter((entry) => !known.includes(entry)) : list;
    if (known.length === 0) return added ? [...list, { ...added, ...fields } as T] : undefined;
    const isSame = (entry: T) =>
      Object.entries(fields).every(([name, value]) => equalVal(entry[name as keyof T], value));
    return known.every(isSame)
      ? list
      : list.map((entry) => (known.includes(entry) ? { ...entry, ...fields } : entry));
  };

/** What a request changes in the entries of users and devices; undefined if it removes them. */
export function shownFields(
  request: Request,
): { permission?: string; share_permission?: number } | undefined {
  if (request.is === 'end') return undefined;
  if (request.is === 'permission') return fieldsOf({ permission: request.keys });
  return 'rights' in request && request.rights ? fieldsOf(request.rights) : {};
}

/** Shows a change in the list of shared devices, and in the lists of users of these devices. */
export function affectedBy({ request, changes }: ShareData): Affected[] {
  const fields = shownFields(request);
  // Users who were listed and have left don't return because of a change.
  const isNew = request.is === 'devices' || request.is === 'rooms';
  return changes.flatMap((change) => {
    const { device, person } = change;
    const { id, name, phone, email } = person;
    return [
      inQuery(
        deviceUsersQuery(device.id),
        withShare<DeviceUser>(
          (user) => isSamePerson(person, user as Person),
          fields,
          // Without an id, the user can't be edited yet.
          isNew && id ? { ...person, device_role: 2 } : undefined,
        ),
      ),
      inQuery(
        sharedDevicesQuery,
        withShare(
          isShareOf(change),
          fields,
          isNew && {
            ...device,
            ...getDeviceById(device.id),
            user_id: id,
            user_name: name,
            user_phone: phone,
            user_email: email,
          },
        ),
      ),
    ];
  });
}
