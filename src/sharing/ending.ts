import { confirm } from '../app/alert';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord } from '../app/records';
import { endOnServer } from '../app/server/once';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { devicesOfHouse } from '../house/received';
import { isSharedWith } from './holders';
import {
  type Leftover,
  leftoversOf,
  livesElsewhere,
  myLeftovers,
  noteLeftovers,
  settleLeftovers,
} from './leftovers';
import { deleteHomeShared, getInfoByPhone, loadSharedHouses } from './requests';

// The one way in which the user ends what he shares, or some of its rights. Each step gives what the person may
// still have afterwards.

/** Devices that are no longer shared with a person. */
interface Ending {
  devices: readonly DeviceRecord[];
  person: Leftover['person'];
}

const isLeft = ({ what }: Leftover) => what === 'access';

/** Ends shares of devices with `end`, and takes back what the people have of them elsewhere. */
export async function endShares(endings: readonly Ending[], end: () => Promise<unknown>) {
  const left = endings.flatMap(({ devices, person }) => leftoversOf(devices, person));
  await noteLeftovers(left);
  const areShared = async () => {
    const shares = endings.flatMap(({ devices, person }) =>
      devices.map(({ id }) => isSharedWith(id, person)),
    );
    return (await Promise.all(shares)).includes(true);
  };
  await endOnServer(end, areShared);
  return (await settleLeftovers(left)).filter(isLeft);
}

/** Ends the share of a house, and what the person can do with its devices in other clouds. */
export async function endHouseShare(house: HouseRecord) {
  const { id, phone, email, user_name: name, user_home_id } = house;
  const devices = (await devicesOfHouse(id)).filter(livesElsewhere);
  let left: Leftover[] = [];
  if (devices.length > 0) {
    const { data: account } = await getInfoByPhone(phone || (email ?? ''));
    left = leftoversOf(devices, { id: account.id, name, phone, email }).filter(isLeft);
    await noteLeftovers(left);
  }
  const isShared = async () => {
    await loadSharedHouses();
    const shares = appStore.getState().house.listHouseShared ?? [];
    return shares.some((share) => equalVal(share.user_home_id, user_home_id));
  };
  await endOnServer(() => deleteHomeShared(house), isShared);
  return settleLeftovers(left);
}

/** The person may no longer use the device, but keeps it: he sees its history, say. */
export async function endControl(device: DeviceRecord, person: Leftover['person']) {
  const left = leftoversOf([device], person).filter(isLeft);
  await noteLeftovers(left);
  return settleLeftovers(left);
}

/** Tells what a person may still have; that can be tried again at once. */
export async function tellEnded(left: readonly Leftover[]): Promise<void> {
  if (left.length === 0) return;
  const isAgain = await confirm({
    title: translate('share.notAllEnded'),
    message: translate('share.stillOpen', {
      names: [...new Set(left.map(({ device }) => device.name))].join(', '),
    }),
    ok: translate('retry'),
    cancel: translate('close'),
  });
  if (isAgain) await tellEnded(await settleLeftovers(left));
}

/** Takes back what has failed before. */
export const endLeftovers = async (device?: DeviceRecord) =>
  (await settleLeftovers(myLeftovers(device))).filter(isLeft);
