import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, UserRecord } from '../app/records';
import { Unanswered } from '../app/server/exchange';
import { currentHouse } from '../app/session';
import { appStore } from '../app/store';
import { familyOf } from '../device/family';
import { isOwenDevice } from '../device/rights';
import { accountsOf, mayControl, type Person } from './holders';
import { leftoversOf, noteLeftovers } from './leftovers';
import { loadSharedHouses } from './requests';
import type { SharedUser } from './slices';
import { getListInfoUsers } from './timeLimits';

// Locks and cameras also live in the cloud of their maker. Who may use one on the maker's server needs access there,
// which only the owner's phone can give.

/** Lets somebody use the device there too. */
export const grantAccess = (device: DeviceRecord, account: UserRecord) =>
  familyOf(device.root_type)?.sharing?.grant?.(device, account);

/** The ids of those who have access, where the record tells. */
export const givenTo = (device: DeviceRecord): Id[] | undefined =>
  familyOf(device.root_type)?.sharing?.given?.(device);

/** Was the device shared with him without his getting a key? So it is when he has scanned its code. */
export const lacksAccess = (device: DeviceRecord, person: SharedUser) => {
  const given = givenTo(device);
  return !!given && mayControl(person) && !given.some((id) => equalVal(id, person.id));
};

export async function letIn(device: DeviceRecord, person: Person) {
  for (const account of await accountsOf([person])) await grantAccess(device, account);
}

/** Those who have the house in which the user is. */
async function accountsOfHouse(): Promise<UserRecord[]> {
  await loadSharedHouses();
  const shares = appStore.getState().house.listHouseShared ?? [];
  return accountsOf(shares.filter(({ id }) => equalVal(id, currentHouse()?.id)));
}

/** ms after which the people of a device are looked at anew */
const AGAIN = 10 * 60_000;
const looked = new Map<string, number>();
const isDue = ({ root_id }: DeviceRecord) => Date.now() - (looked.get(root_id) ?? 0) > AGAIN;

/**
 * Brings in line who may use the user's devices and who has access to them. Somebody may have refused his share, or a
 * house, which only his own phone knows of; and a lock may be newer than the share of its house.
 */
export async function settleAccess(devices: readonly DeviceRecord[]) {
  const own = devices.filter((one) => givenTo(one) && isOwenDevice(one) && isDue(one));
  if (own.length === 0) return;
  const members = await accountsOfHouse();
  for (const device of own) {
    const ids = givenTo(device) ?? [];
    const people = await getListInfoUsers(JSON.stringify(ids));
    looked.set(device.root_id, Date.now());
    // Who still has the device keeps it.
    const left = people.flatMap((person) => leftoversOf([device], person));
    await noteLeftovers(left.filter(({ what }) => what === 'access'));
    for (const member of members)
      if (!ids.some((id) => equalVal(id, member.id)))
        await Promise.resolve(grantAccess(device, member)).catch((error) => {
          // The next time, then; but he may have a key, which his phone notes meanwhile.
          if (!(error instanceof Unanswered)) looked.delete(device.root_id);
        });
  }
}
