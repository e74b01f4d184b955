import {
  KEY_CURRENT_HOUSE_ID,
  KEY_DATA_ALL_HOUSE,
  KEY_DATA_HOUSE,
} from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import { houseChanged } from '../app/lifecycle';
import type { HeaderDevice, HouseRecord, Id, RoomRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse, myToken } from '../app/session';
import { type HeaderSlot, setDataHeaderDevice } from '../app/slices/setting';
import { getLocalStorage } from '../app/storage';
import { appStore, type Dispatch } from '../app/store';
import { translate } from '../app/texts/translate';
import { nextPiece } from '../app/waiting';
import { keepHouses, keptRooms } from '../device/houseCache';
import type { HouseSource } from '../device/houseSource';
import { fetchListRoom, processData } from '../device/loading';
import { syncStore } from '../platform/syncStore';
import {
  forgetKeptDevices,
  getListDeviceCarStorage,
  getListDeviceSuggestStorage,
} from './keptDevices';
import { setDataAllHouse, setDataHouse } from './slices/house';

export const getAllHouse: HouseSource['getAllHouse'] = async (token, houseId) => {
  const url = ApiUrlTable.urlGetListHome(token, houseId);
  const reply = await RequestClient.get<HouseRecord[]>(url);
  // Somebody without a house may get null. Anything else would take his houses off the phone.
  if (reply.data && !Array.isArray(reply.data)) throw translate('error_load_data');
  return reply;
};

/** The user's houses as the server has them now; the one that is named comes with its rooms. */
export const loadHouses = async (houseId: Id = ''): Promise<HouseRecord[]> =>
  (await getAllHouse(myToken(), houseId)).data ?? [];

export const loadRooms = async (houseId: Id): Promise<RoomRecord[]> =>
  (await loadHouses(houseId)).find(({ id }) => equalVal(id, houseId))?.rooms ?? [];

/** Makes a house the current one, or none. Every feature forgets what it made for the one before. */
export function enterHouse(house: HouseRecord | null) {
  const before = appStore.getState().house.house;
  appStore.dispatch(setDataHouse(house));
  if (before && !equalVal(before.id, house?.id)) void houseChanged(house);
}

const withId = (houses: readonly HouseRecord[] | null, id: Id | undefined) =>
  houses?.find((house) => equalVal(house.id, id));

/**
 * Takes the list of houses as the server sent it, settles which one is current and shows its devices. Only
 * that one comes with its devices; the others keep those of their own last load.
 */
export async function handleDataAllHouse(
  sent: HouseRecord[] | null,
  house: HouseRecord | null,
  broker: Parameters<HouseSource['handleDataAllHouse']>[2],
  dispatch: Dispatch,
  isGone = false,
) {
  const list = sent ?? [];
  const known = isGone ? null : appStore.getState().house.allHouse;
  // With nothing known the user starts in his default house, which is the first.
  const current = (known && withId(list, house?.id)) ?? list[0] ?? null;
  const houses = list.map((entry) => {
    const rooms = entry === current ? undefined : withId(known, entry.id)?.rooms;
    return rooms?.length ? { ...entry, rooms } : entry;
  });
  for (const { id } of known ?? []) if (!withId(list, id)) forgetKeptDevices(id);

  handleHeaderData(current, dispatch);
  // A copy: until its devices have been shown, what those known so far say is brought into it.
  enterHouse(current && { ...current });
  await nextPiece();
  // He may have gone to another one meanwhile, whose devices are on their way.
  if (!equalVal(currentHouse()?.id, current?.id)) return;
  dispatch(setDataAllHouse(houses));
  keepHouses();
  processData(houses, broker, dispatch);
  // What came are the devices of the house that was asked for.
  if (house && current && !equalVal(current.id, house.id)) dispatch(fetchListRoom('other house'));
}

const slotOf = (device: HeaderDevice | undefined): HeaderSlot =>
  device?.root_id
    ? { isShow: equalVal(device.status, 1), data: device }
    : { isShow: false, data: null };

/** Shows the devices that the house has in its header. */
export function handleHeaderData(house: HouseRecord | null | undefined, dispatch: Dispatch) {
  const { sensor_header, aptomat_header, sdoor_header } = house?.header_data ?? {};
  dispatch(
    setDataHeaderDevice({
      ths: slotOf(sensor_header),
      atm: slotOf(aptomat_header),
      door: slotOf(sdoor_header),
    }),
  );
}

/** Shows the houses of the last run. Each entry may be missing or damaged without the other. */
export async function restoreHouses() {
  const [saved, houses, rooms] = await Promise.all([
    getLocalStorage<HouseRecord>(KEY_DATA_HOUSE),
    getLocalStorage<HouseRecord[]>(KEY_DATA_ALL_HOUSE),
    keptRooms(),
    syncStore.open(),
  ]);
  const current = saved ?? withId(houses, syncStore.get(KEY_CURRENT_HOUSE_ID));
  // What the server has sent meanwhile is newer.
  if (!current || appStore.getState().house.allHouse) return;
  const house = { ...current, rooms };
  appStore.dispatch(setDataHouse(house));
  appStore.dispatch(
    setDataAllHouse(
      (houses ?? [house]).map((entry) => (equalVal(entry.id, house.id) ? house : entry)),
    ),
  );
  getListDeviceCarStorage(house.id);
  await Promise.all([getListDeviceSuggestStorage(house.id), houseChanged(house)]);
}
