import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { UserRecord } from '../app/records';
import { endOnServer } from '../app/server/once';
import { currentUser } from '../app/session';
import { lowerCounter } from '../app/slices/notices';
import { appStore } from '../app/store';
import { extraOf } from '../device/extraOf';
import { getChildLEDDevices } from '../device/helpers/ledGroups';
import { fetchListRoom } from '../device/loading';
import { deleteMultiDevice } from '../device/requests';
import { endShares, tellEnded } from './ending';
import { giveUp } from './received';
import { report } from './report';
import {
  askReceived,
  denyDevices,
  getDeviceReceived,
  getListDevicePendingReceived,
  loadSharedDevices,
} from './requests';
import type { ShareListEntry } from './slices';

// What becomes of devices that are shared, from both sides.

/** The other lamps of the network that a lamp leads, as they are shared with, or by, the same person. */
export const lampsOf = (entry: ShareListEntry, all: readonly ShareListEntry[]) =>
  equalVal(extraOf(entry).index, 0)
    ? (getChildLEDDevices(entry, all) as ShareListEntry[]).filter(({ user_id }) =>
        equalVal(user_id, entry.user_id),
      )
    : [];

/** Whoever takes the lamp that leads a network takes the others with it. */
export const withLamps = (chosen: readonly ShareListEntry[], all: readonly ShareListEntry[]) => [
  ...new Set(chosen.flatMap((entry) => [entry, ...lampsOf(entry, all)])),
];

/** The user refuses what others offer him. */
export const refuseDevices = (entries: readonly ShareListEntry[]) =>
  report(async () => {
    await denyDevices(entries);
    await giveUp(entries);
    appStore.dispatch(lowerCounter('deviceReceive', entries.length));
    getListDevicePendingReceived().catch(flashMessageShowError);
  }, 'share.refused');

/** The user does without what others share with him. */
export const giveDevicesBack = (entries: readonly ShareListEntry[]) =>
  report(async () => {
    const user = currentUser() as UserRecord;
    const shares = entries.map(({ id }) => ({ user_id: user.id, device_id: id }));
    const areStillHis = async () => {
      const received = await askReceived();
      return entries.some(({ id }) => received.some((one) => equalVal(one.id, id)));
    };
    await endOnServer(() => deleteMultiDevice(shares, user), areStillHis);
    await giveUp(entries);
    appStore.dispatch(fetchListRoom('gave devices back'));
    getDeviceReceived().catch(flashMessageShowError);
  }, 'share.gaveBack');

/** The user shares these with their people no longer. */
export async function endDeviceShares(entries: readonly ShareListEntry[]) {
  const shares = entries.map(({ id, user_id }) => ({ user_id, device_id: id }));
  const endings = entries.map((entry) => ({
    devices: [entry],
    person: {
      id: entry.user_id,
      name: entry.user_name,
      phone: entry.user_phone,
      email: entry.user_email,
    },
  }));
  try {
    const end = () => deleteMultiDevice(shares, currentUser() as UserRecord);
    // Some may have ended although not all have.
    const left = await endShares(endings, end).finally(() =>
      loadSharedDevices().catch(flashMessageShowError),
    );
    await tellEnded(left);
  } catch (error) {
    flashMessageShowError(error);
  }
}
