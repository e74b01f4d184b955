import { KEY_LEFT_SHARES } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { currentUser, myToken } from '../app/session';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { oneByOne } from '../app/waiting';
import { FunctionCustom } from '../device/FunctionCustom';
import { familyOf } from '../device/family';
import { getDeviceInfoApi } from '../device/requests';
import { accountsOf, holdersOf, isSamePerson, isSharedWith, type Person } from './holders';
import { deleteUserTimeUse } from './timeLimits';

/** What somebody still has of a device that is no longer shared with him. */
export interface Leftover {
  /** who has shared it, and alone can take it back */
  ownerId: Id;
  device: Pick<DeviceRecord, 'id' | 'root_id' | 'root_type' | 'name'>;
  person: Person & { id: Id; name?: string };
  /** hours that would bind him at the next share, or access in the cloud of the device's maker */
  what: 'hours' | 'access';
}

/** Written down before a share ends, and kept until it is gone: the app may be closed, or a cloud out of reach. */
let kept: readonly Leftover[] = [];
const keep = (next: readonly Leftover[]) => {
  kept = next;
  return setLocalStorage(KEY_LEFT_SHARES, next);
};

const isSame = (one: Leftover) => (other: Leftover) =>
  one.what === other.what &&
  equalVal(one.device.id, other.device.id) &&
  equalVal(one.person.id, other.person.id);
const without = (gone: readonly Leftover[]) => kept.filter((one) => !gone.some(isSame(one)));

export const restoreLeftovers = async () => {
  kept = (await getLocalStorage<Leftover[]>(KEY_LEFT_SHARES)) ?? [];
};

/** in the cloud of its maker too */
export const livesElsewhere = ({ root_type }: DeviceRecord) =>
  !!familyOf(root_type)?.sharing?.grant;

/** What a person would keep of these devices when they are no longer shared with him. */
export function leftoversOf(
  devices: readonly DeviceRecord[],
  { id, name: called, phone, email }: Leftover['person'],
): Leftover[] {
  const ownerId = currentUser()?.id ?? '';
  return devices.flatMap((device) => {
    const { id: deviceId, root_id, root_type, name } = device;
    const kinds: Leftover['what'][] = [];
    if (livesElsewhere(device)) kinds.push('access');
    if (FunctionCustom.isSupportConfigLimitTimeAlarm(root_type)) kinds.push('hours');
    return kinds.map((what) => ({
      ownerId,
      device: { id: deviceId, root_id, root_type, name },
      person: { id, name: called, phone, email },
      what,
    }));
  });
}

export const noteLeftovers = (left: readonly Leftover[]) =>
  left.length > 0 ? keep([...without(left), ...left]) : undefined;

/** Takes one back, unless the person has the device again, or still has it with the house. */
async function takeBack({ device, person, what }: Leftover) {
  if (what === 'hours') {
    if (!(await isSharedWith(device.id, person))) await deleteUserTimeUse(device, person.id);
    return;
  }
  const others = await holdersOf(device);
  if (others.some((one) => isSamePerson(one, person))) return;
  // What the person's own phone has noted with the device is known to the server only.
  const { data } = await getDeviceInfoApi(device.id, myToken());
  await familyOf(device.root_type)?.sharing?.withdraw?.({ ...data, ...device }, person.id, () =>
    accountsOf(others),
  );
}

const inTurn = oneByOne();

/** Takes back what can be taken back, and gives what is left to be tried again. */
export const settleLeftovers = (wanted: readonly Leftover[]): Promise<Leftover[]> =>
  inTurn(async () => {
    const answers = await Promise.allSettled(wanted.map(takeBack));
    const left = wanted.filter((_, place) => answers[place]?.status === 'rejected');
    if (wanted.length > 0) await keep([...without(wanted), ...left]);
    return left;
  });

/** What the user has not got back yet, of all devices or of one. */
export const myLeftovers = (device?: Pick<DeviceRecord, 'id'>) =>
  kept.filter(
    (one) =>
      equalVal(one.ownerId, currentUser()?.id) && (!device || equalVal(one.device.id, device.id)),
  );

/** The device is gone for everybody. */
export const forgetLeftoversOf = ({ root_id }: DeviceRecord) =>
  keep(kept.filter(({ device }) => device.root_id !== root_id));
