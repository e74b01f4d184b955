import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { FlagGlobal } from '../app/flags';
import { flashMessageShowError, messageOf, ToastJS } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import { houseLoaded } from '../app/lifecycle';
import type { DeviceRecord, HouseRecord, RoomRecord, UserRecord } from '../app/records';
import { Secure } from '../app/secure';
import { NoAnswer } from '../app/server/exchange';
import { currentHouse, currentUser } from '../app/session';
import { settings } from '../app/settings';
import { appStore, type Dispatch, inOneGo, type Thunk } from '../app/store';
import { nextPiece } from '../app/waiting';
import { getDataBiometric, setTypeBiometric } from './doorSettings';
import { FunctionCustom } from './FunctionCustom';
import { filterListDeviceRoot } from './helpers/pickers';
import { forgetRooms, keepHouses } from './houseCache';
import { houseSource } from './houseSource';
import { getAllDeviceByRoom, getDeviceById } from './lookup';
import { houseAsked, updateInfoDeviceFromServer } from './merge';
import { connectSocket } from './mqtt/connection';
import { fetchDone, isFetching, resetRoom, setRoom } from './slices/room';
import { getDeviceState } from './stateRound';
import { getDataSensor, getDataSensorWithoutHS, getDataStairSensor } from './storedReports';
import { unSubscribeAllTopicDevices } from './subscriptions';

/** how the server says that the house on screen no longer is the user's, in its four languages */
const NOT_OWNED = [
  'Nhà không thuộc sở hữu của bạn!',
  'Home is not owned by you!',
  'ບ້ານບໍ່ສິດຂອງທ່ານ!',
  'このホームはあなたの所有物ではありません！',
];

/** The load that runs. A newer one takes its place; what the older one then brings is dropped. */
let running: AbortController | undefined;

/** Nothing that is still under way reaches the store any more. */
function cancelLoad() {
  running?.abort();
  running = undefined;
}

/** Loads the user's houses, with the rooms and devices of the current one, and asks all devices. */
export const fetchListRoom =
  (caller = '-'): Thunk =>
  (dispatch, getState) => {
    const user = currentUser();
    if (!user) return ToastJS.show('Thông tin người dùng không đúng');
    const isLanMode = !!getState().tcp.socket;
    const isConnected = !!getState().socket.socket?.isConnected();
    // In the gateway's network there may be no internet: the devices known so far are asked.
    if (isLanMode && !isConnected) return initDeviceAndGetState();
    if (!isConnected) dispatch(connectSocket('fetchListRoom'));

    cancelLoad();
    const load = new AbortController();
    running = load;
    dispatch(isFetching());
    setTypeBiometric().catch(() => {});
    loadHouses(user, caller, load.signal, dispatch).finally(() => {
      if (running !== load) return;
      cancelLoad();
      inOneGo(() => dispatch(fetchDone()));
    });
    FlagGlobal.onLoadMdns?.();
  };

/** devices whose keys are worked out in one piece */
const KEYS = 500;

/** Works out the keys of devices that are new to the phone, which takes longest of all that a house needs. */
async function learnKeys(houses: readonly HouseRecord[] | null | undefined) {
  const ids = (houses ?? [])
    .flatMap(({ rooms }) => getAllDeviceByRoom(rooms))
    .flatMap(({ id, root_id }) => (getDeviceById(id) ? [] : root_id));
  await nextPiece();
  for (let at = 0; at < ids.length; at += KEYS) {
    for (const id of ids.slice(at, at + KEYS)) Secure.keyById(id);
    await nextPiece();
  }
}

async function loadHouses(
  user: UserRecord,
  caller: string,
  signal: AbortSignal,
  dispatch: Dispatch,
) {
  const source = houseSource();
  const asked = currentHouse();
  const broker = () => appStore.getState().socket.socket;
  try {
    houseAsked(appStore.getState().room.room);
    const reply = await source?.getAllHouse(user.token_id, asked?.id ?? '', { signal });
    await learnKeys(reply?.data);
    if (signal.aborted || !reply) return;
    const house = currentHouse();
    // Its devices would be put into the house that is shown by now.
    if (asked && !equalVal(asked.id, house?.id)) return void dispatch(fetchListRoom(caller));
    await source?.handleDataAllHouse(reply.data, house, broker(), dispatch);
  } catch (error) {
    if (signal.aborted) return;
    // Where nothing is shown yet, the page itself says that the server is out of reach.
    const isSaid = !appStore.getState().room.room && error instanceof NoAnswer;
    if (!isSaid) flashMessageShowError(error);
    if (!NOT_OWNED.includes(messageOf(error))) return initDeviceAndGetState();
    const reply = await source?.getAllHouse(user.token_id, '', { signal }).catch(() => undefined);
    if (signal.aborted || !reply) return;
    await source?.handleDataAllHouse(reply.data, null, broker(), dispatch, true);
  }
}

const isNewGateway = ({ root_type: kind }: DeviceRecord) =>
  FunctionCustom.isGateway(kind) && kind !== ROOT_TYPE_GATEWAY;

/** The gateways of the second generation, by their command topic. */
export const getListGatewayV2 = (rooms: readonly RoomRecord[] | null | undefined) =>
  Object.fromEntries(
    getAllDeviceByRoom(rooms)
      .filter(isNewGateway)
      .map((gateway) => [gateway.topicsub, gateway]),
  );

/** Shows the devices of a house as the server lists them. Asks none of them. */
export function showDevicesOf(house: HouseRecord | undefined): RoomRecord[] {
  FlagGlobal.listGatewayV2 = getListGatewayV2(house?.rooms);
  // Each record is rated anew against the published firmware.
  appStore.dispatch({ type: 'RESET_DEVICE_CAN_UPDATE' });
  const rooms = updateInfoDeviceFromServer(appStore.getState().room.room, house?.rooms ?? []);
  showRooms(rooms);
  getDataSensor(rooms);
  getDataSensorWithoutHS(rooms);
  getDataStairSensor(rooms);
  return rooms;
}

/** Asks the devices for their state, then lets every feature see them, each in a piece of its own. */
async function askDevices(rooms: RoomRecord[]) {
  await nextPiece();
  if (!currentUser()) return;
  getDeviceState();
  await nextPiece();
  // What cannot be brought back is left as it is.
  if (currentUser()) await Promise.allSettled([getDataBiometric(), houseLoaded(rooms)]);
}

/** Shows the devices of the current house, lets every feature see them and asks for their state. */
export function processData(
  houses: readonly HouseRecord[],
  _broker?: unknown,
  dispatch: Dispatch = appStore.dispatch,
) {
  // He has signed out while the houses were on their way.
  if (!currentUser()) return;
  const shown = settings.testUserToken ? null : currentHouse();
  const house = houses.find(({ id }) => equalVal(id, shown?.id)) ?? houses[0];
  if (shown && house && !equalVal(house.id, shown.id)) {
    dispatch({ type: 'SET_DATA_HOUSE', house });
    keepHouses();
  }
  void askDevices(inOneGo(() => showDevicesOf(house)));
}

/** Shows the rooms, and on the home screen the favourites among their devices, in the user's order. */
function showRooms(rooms: RoomRecord[]) {
  const favourites: DeviceRecord[] = [];
  for (const device of getAllDeviceByRoom(rooms)) {
    if (!Number.parseInt(String(device.suggest), 10)) continue;
    device.index_suggest = Number.parseInt(String(device.index_suggest), 10) || 0;
    favourites.push(device);
  }
  favourites.sort((a, b) => Number(a.index_suggest) - Number(b.index_suggest));
  appStore.dispatch(setRoom(rooms));
  appStore.dispatch({
    type: 'SET_DEVICE_SUGGEST',
    deviceSuggest: filterListDeviceRoot(favourites),
  });
}

/** Shows the rooms and the favourites among their devices, and asks all devices for their state. */
export function initDeviceAndGetState(rooms = appStore.getState().room.room) {
  if (!rooms) return;
  showRooms(rooms);
  getDeviceState();
}

/** Clears all that was kept of a user's devices. */
export function forgetDevices() {
  cancelLoad();
  unSubscribeAllTopicDevices();
  appStore.dispatch(resetRoom());
  return forgetRooms();
}
