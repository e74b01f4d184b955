import { KEY_RECEIVED_ELSEWHERE } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id, RoomRecord } from '../app/records';
import { currentUser, myToken } from '../app/session';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { oneByOne } from '../app/waiting';
import { allFamilies, familyOf } from '../device/family';
import { getAllDeviceByRoom } from '../device/lookup';
import { isMemberOfSharedHouse, isOwenDevice } from '../device/rights';
import { loadHouses } from '../house/loading';
import { devicesOfHouse } from '../house/received';
import { askOffers, askReceived } from './requests';

type Device = Pick<DeviceRecord, 'root_id' | 'root_type' | 'data_extra'>;

/**
 * A device that somebody shares with the user, and that the user has in an account of his own at the cloud of its maker.
 * The share may end while the app is closed, or its user signed out: then only this tells that the device has to leave
 * that account.
 */
interface Received {
  userId: Id;
  device: Device;
}

let kept: readonly Received[] = [];
const keep = (next: readonly Received[]) => {
  kept = next;
  return setLocalStorage(KEY_RECEIVED_ELSEWHERE, next);
};

export const restoreReceived = async () => {
  kept = (await getLocalStorage<Received[]>(KEY_RECEIVED_ELSEWHERE)) ?? [];
};

const isMine = ({ userId }: Received) => equalVal(userId, currentUser()?.id);
const isOf =
  ({ root_id }: Device) =>
  (one: Received) =>
    isMine(one) && one.device.root_id === root_id;

/** The user has accepted these devices, or has them already. */
export function noteReceived(devices: readonly Device[]) {
  const userId = currentUser()?.id ?? '';
  const fresh = devices.filter(
    (device) => familyOf(device.root_type)?.sharing?.accept && !kept.some(isOf(device)),
  );
  if (fresh.length === 0) return;
  return keep([
    ...kept,
    ...fresh.map((device) => {
      const { root_id, root_type } = device;
      const data_extra = familyOf(root_type)?.sharing?.toLeave?.(device as DeviceRecord);
      return { userId, device: { root_id, root_type, data_extra } };
    }),
  ]);
}

/** the token of the session in which the clouds were asked */
let askedIn: Id | undefined;

/** Notes what the user has accepted on another phone, which may be lost. */
async function noteHeld() {
  const session = myToken();
  if (askedIn === session) return;
  const held = await Promise.all(allFamilies().map(({ sharing }) => sharing?.held?.() ?? []));
  await noteReceived(held.flat());
  askedIn = session;
}

/** The user does without these devices: his keys and entries in the clouds of their makers go too, now or later. */
export async function giveUp(devices: readonly Device[]) {
  await noteReceived(devices);
  await Promise.allSettled(
    devices.map(async (device) => {
      await familyOf(device.root_type)?.removal?.release?.(device as DeviceRecord, {
        isOwner: false,
        isCameraCloud: true,
      });
      await keep(kept.filter((one) => !isOf(device)(one)));
    }),
  );
}

/** All devices in all houses of the user. */
async function everyDevice(): Promise<DeviceRecord[]> {
  const houses: HouseRecord[] = await loadHouses();
  return (await Promise.all(houses.map(({ id }) => devicesOfHouse(id)))).flat();
}

const inTurn = oneByOne();

/** The devices have come from the server: gives up what nobody shares with the user any more. */
export const leaveEnded = (rooms: RoomRecord[]) =>
  inTurn(async () => {
    const shown = getAllDeviceByRoom(rooms);
    if (!isMemberOfSharedHouse()) await noteReceived(shown.filter((one) => !isOwenDevice(one)));
    // A cloud that does not answer is asked with the next load.
    await noteHeld().catch(() => {});
    const without = (devices: readonly Device[]) => (one: Received) =>
      !devices.some(({ root_id }) => root_id === one.device.root_id);
    const missing = kept.filter(isMine).filter(without(shown));
    if (missing.length === 0) return;
    // Offered anew, it comes with new keys.
    const shared = [...(await askReceived()), ...(await askOffers())];
    const ended = missing.filter(without(shared));
    if (ended.length === 0) return;
    // One may have become his own, in another house.
    const gone = ended.filter(without(await everyDevice()));
    await giveUp(gone.map(({ device }) => device));
  });
