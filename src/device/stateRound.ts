import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { FlagGlobal } from '../app/flags';
import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { appStore, type Thunk } from '../app/store';
import type { MqttConnection } from '../platform/mqtt/types';
import { askForState } from './askForState';
import { checkOnline } from './DeviceStatus';
import { extraOf } from './extraOf';
import { familyOf } from './family';
import { LanCmd } from './frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from './helpers/abilities';
import { isOf } from './kinds';
import { controlDeviceLan } from './lan/connection';
import {
  getListGateway,
  groupDeviceLanByNetKeyAppKey,
  isDeviceLan,
  isDeviceLanChild,
} from './lan/gateway';
import { devicesOf, getAllDeviceByRoom, getDeviceById, getDeviceListByRootID } from './lookup';
import { connectSocket } from './mqtt/connection';
import { subscribeTopics } from './mqtt/send';
import { showSilence } from './offline';
import { isOwenHouse } from './rights';
import { SILENCE } from './silence';
import { setRootStatus, updateDevices } from './slices/room';
import { subscribeDevices } from './subscriptions';
import { getTopicUserInfo } from './topics';

/** ms after the start of a round at which silent devices behind a gateway are asked again */
const ASK_AGAIN = [2000, 6000];
/** ms after which older gateways are asked for all their devices at once */
const ASK_NETWORKS = 1000;

/** ms for which the answers are collected, so that a round draws the tiles once */
function windowOf(devices: number) {
  const time = devices * 60;
  return time < 500 ? 200 : Math.min(time, 2000);
}

let openWindows = 0;

interface Round {
  start: number;
  over: MqttConnection;
}
/** the round in which each record was asked last: an older one says no more about it */
const askedIn = new Map<string, Round>();

const awaited = () => appStore.getState().room.rootStatus ?? [];
/** The records of a round that have neither answered nor been asked anew. */
const silentIn = (round: Round) => awaited().filter((id) => askedIn.get(id) === round);

/** ms for which an answer holds: what changes later a device says by itself, over the same connection */
const FRESH = 10_000;
/** ms that an answer may take before the question is repeated */
const ON_ITS_WAY = 1000;

/**
 * Leaves out who has just been asked. A connection, the house that was loaded over it and the screen that shows
 * the house each begin a round, all within a moment.
 */
function notJustAsked(devices: readonly DeviceRecord[], over: MqttConnection) {
  const silent = new Set(awaited());
  return devices.filter(({ id }) => {
    const last = askedIn.get(id);
    if (last?.over !== over) return true;
    // The phone's clock may have been set back.
    const age = Math.abs(Date.now() - last.start);
    return silent.has(id) ? age >= ON_ITS_WAY : age >= FRESH || !checkOnline(getDeviceById(id));
  });
}

/** The next round asks all devices, also those that have just answered. */
export const forgetRounds = () => askedIn.clear();

function awaitAnswers(ids: readonly string[], over: MqttConnection): Round {
  const round = { start: Date.now(), over };
  for (const id of ids) askedIn.set(id, round);
  const stillAwaited = awaited().filter((id) => askedIn.get(id) !== round);
  appStore.dispatch(setRootStatus([...stillAwaited, ...ids]));
  return round;
}

const isOldLanChild = (device: DeviceRecord) =>
  isDeviceLanChild(device.root_type) && !isDeviceLanSupportNewCodeUpdateBluetooth(device);
const isNewLanChild = (device: DeviceRecord) =>
  isDeviceLanChild(device.root_type) && isDeviceLanSupportNewCodeUpdateBluetooth(device);

const isLock = isOf('lock');
/** The device that is asked for a record: a lock speaks through its hub, a gateway for its network. */
function askedFor(device: DeviceRecord): DeviceRecord | undefined {
  if (isDeviceLan(device.root_type)) return undefined;
  if (!isLock(device.root_type)) return device;
  return getDeviceListByRootID(extraOf(device).hubId)[0];
}

/** The breaker or meter of the home screen's header, which may stand in no list. */
function headerDevice(): DeviceRecord | undefined {
  const { isShow, data } = appStore.getState().setting.showHomeATM;
  return isShow ? getDeviceListByRootID(data?.root_id)[0] : undefined;
}

/** Asks older devices behind a gateway all at once. They answer one after the other: do it rarely. */
function askNetworks(devices: readonly DeviceRecord[]) {
  for (const { device } of Object.values(groupDeviceLanByNetKeyAppKey(devices)))
    controlDeviceLan(device, LanCmd.cmdGetState());
}

/** Asks devices behind a gateway, each address of a network once. */
function askAddresses(devices: readonly DeviceRecord[], question: (address: number) => string) {
  for (const { device, addrs } of Object.values(groupDeviceLanByNetKeyAppKey(devices)))
    for (const address of addrs) controlDeviceLan(device, question(address));
}

export const getStateDeviceLanByAddr = (devices: readonly DeviceRecord[]) =>
  askAddresses(devices, (address) => LanCmd.cmdGetStateLanV2(address));

/** Repeats the question to older devices behind a gateway: in their networks frames get lost. */
export const getStatusAgain = (ids: readonly string[]) =>
  askAddresses(devicesOf(ids).filter(isOldLanChild), (address) => LanCmd.cmdGetState(address));

/**
 * A state round: asks the devices for their state and shows those as offline that do not answer. `onDone`
 * runs when the first answers have been shown, or at once when nobody can be asked.
 */
export function getStateDeviceList(
  list: readonly DeviceRecord[] | null | undefined,
  onDone?: () => void,
) {
  const { dispatch, getState } = appStore;
  const user = currentUser();
  if (user) subscribeTopics([getTopicUserInfo(user.id)]);
  if (!list?.length) return onDone?.();
  const { socket } = getState().socket;
  if (!socket?.isConnected()) {
    // A connection starts a round of its own. In LAN mode there is to be none.
    if (!getState().tcp.socket) dispatch(connectSocket('state round'));
    // What the server tells needs no broker.
    askForState(list.filter(({ root_type }) => familyOf(root_type)?.askStates));
    return onDone?.();
  }
  const reachable = list.filter(({ topicpub }) => topicpub);
  subscribeDevices(reachable);
  const devices = notJustAsked(reachable, socket);
  if (devices.length === 0) return onDone?.();

  getStateListGateway();
  const ids = devices.map(({ id }) => id);
  const round = awaitAnswers(ids, socket);
  FlagGlobal.isWaitAllResponse = true;
  openWindows++;

  if (FlagGlobal.firstOpenApp) getStatusAgain(ids);
  else if (devices.some(isOldLanChild))
    setTimeout(() => askNetworks(devices.filter(isOldLanChild)), ASK_NETWORKS);
  FlagGlobal.firstOpenApp = true;
  getStateDeviceLanByAddr(devices.filter(isNewLanChild));
  // The channels of a device share their topic, and several locks their hub: each is asked once.
  const asked = new Map<string, DeviceRecord>();
  for (const device of [...devices, headerDevice()]) {
    const speaker = device && askedFor(device);
    if (speaker) asked.set(speaker.topicsub, speaker);
  }
  askForState([...asked.values(), ...onePerDevice(devices.filter(hasOwnQuestion))]);

  setTimeout(() => {
    openWindows--;
    FlagGlobal.isWaitAllResponse = openWindows > 0;
    // The answers were brought into the records in place.
    const silent = new Set(silentIn(round));
    const answered = devicesOf(ids.filter((id) => !silent.has(id)));
    if (answered.length > 0) dispatch(updateDevices(answered));
    onDone?.();
  }, windowOf(asked.size));
  for (const time of ASK_AGAIN) setTimeout(() => getStatusAgain(silentIn(round)), time);
  setTimeout(() => dispatch(setDevicesStatusOffline(silentIn(round))), SILENCE);
}

/** Devices behind a gateway that tell more than their gateway asks for. */
const hasOwnQuestion = ({ root_type: kind }: DeviceRecord) =>
  isDeviceLan(kind) && !!familyOf(kind)?.askState;

const onePerDevice = (devices: readonly DeviceRecord[]) => [
  ...new Map(devices.map((device) => [device.root_id, device])).values(),
];

/** In LAN mode: asks over the connection to the gateway. */
export function getStateDeviceLan(devices: readonly DeviceRecord[]) {
  if (!appStore.getState().tcp.socket) return;
  subscribeDevices(devices.filter(({ root_type }) => isDeviceLan(root_type)));
  getStateListGateway();
  askNetworks(devices.filter(isOldLanChild));
  getStateDeviceLanByAddr(devices.filter(isNewLanChild));
  askForState(onePerDevice(devices.filter(hasOwnQuestion)));
}

/** Asks all gateways of the house how they are; its owner's phone sets the clocks of the newer ones. */
export function getStateListGateway() {
  const gateways = getListGateway();
  subscribeDevices(gateways);
  for (const gateway of gateways) {
    controlDeviceLan(gateway, LanCmd.cmdGetInfoGateway(gateway));
    if (isOwenHouse() && gateway.root_type !== ROOT_TYPE_GATEWAY)
      controlDeviceLan(gateway, LanCmd.cmdSetCurrentTimeForGateway());
  }
}

/** Shows as offline who did not answer. */
export const setDevicesStatusOffline =
  (ids: readonly string[]): Thunk =>
  (dispatch) => {
    const changed = devicesOf(ids).filter(showSilence);
    if (changed.length > 0) dispatch(updateDevices(changed));
  };

/** Asks all devices of the house, over whatever connection there is. */
export function getDeviceState() {
  const devices = getAllDeviceByRoom(appStore.getState().room.room);
  getStateDeviceLan(devices);
  getStateDeviceList(devices);
}
