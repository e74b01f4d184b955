import { ROOT_TYPE_DALI_MASTER } from '../../app/constants/kinds';
import { isTextEmpty } from '../../app/helpers/values';
import type { DeviceRecord, Numeric, RoomRecord } from '../../app/records';
import { addMetaDevice, getMetaDevice } from '../../app/server/meta';
import { currentHouse } from '../../app/session';
import { settings } from '../../app/settings';
import { appStore } from '../../app/store';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { getAllDeviceByRoom } from '../../device/lookup';
import { isOwenDevice } from '../../device/rights';
import { DLedCmd } from '../DLedCmd';
import { indexOfLamp, isNetRoot, rootForNewLamps } from '../ledNetwork';

/** A network that new lamps can join. */
export interface LedNetwork {
  netkey: string;
  /** of the network, among those of the house */
  uuid?: Numeric;
  /** leads it; null when it has been removed, or is still to be set up */
  root: DeviceRecord | null;
  members: DeviceRecord[];
}

/** The person's own networks. A DALI master finds its lamps itself. */
export function getListNetKey(rooms: readonly RoomRecord[] | null): LedNetwork[] {
  const byKey = new Map<string, DeviceRecord[]>();
  for (const device of getAllDeviceByRoom(rooms)) {
    const { netkey } = extraOf(device);
    if (!isTextEmpty(netkey) && isOwenDevice(device))
      byKey.set(String(netkey), [...(byKey.get(String(netkey)) ?? []), device]);
  }
  return [...byKey]
    .map(([netkey, members]) => {
      const root = rootForNewLamps(members);
      const uuid = extraOf(root ?? members[0]).uuid as Numeric | undefined;
      return { netkey, uuid, root, members };
    })
    .filter(({ root }) => root?.root_type !== ROOT_TYPE_DALI_MASTER);
}

const isSwitch = ({ root_type }: { root_type: string }) =>
  FunctionCustom.isTypeSwitchDled(root_type);

/** A switch that leads a network is no lamp: the first lamp then has the index 0, which else is the root's. */
export const countsFromZero = (...leaders: ({ root_type: string } | null)[]) =>
  leaders.some((leader) => leader && isSwitch(leader));

/** New lamps in the order in which they join: a switch leads the others, however late it was found. */
export const inOrder = <T extends { root_type: string }>(found: readonly T[]): T[] => [
  ...found.filter(isSwitch),
  ...found.filter((lamp) => !isSwitch(lamp)),
];

/** The lamps that follow the root. */
export const followersOf = ({ members }: LedNetwork, isFromZero: boolean) =>
  members.filter((member) => !isSwitch(member) && (isFromZero || !isNetRoot(member)));
export const indexesOf = (network: LedNetwork, isFromZero: boolean): number[] =>
  followersOf(network, isFromZero).map(indexOfLamp);

export function findMissingIndex(taken: readonly number[], isFromZero: boolean): number {
  let index = isFromZero ? 0 : 1;
  while (taken.includes(index)) index++;
  return index;
}

/** Networks are told apart by this key, all over the world. */
const newNetKey = () =>
  `${Math.floor(Date.now() / 1000)}${Math.floor(1000 + Math.random() * 9000)}`;

/**
 * The address of a new network: lamps of other networks hear each other's radio. The house counts them, and
 * what it has lost count of stands in the lamps themselves.
 */
async function getDledAddress(): Promise<number> {
  const house = currentHouse();
  if (!house) throw new Error('No house');
  const counted = await getMetaDevice(house.id, DLedCmd.META_KEY_DLED_ADDRESS).then(
    ({ data }) => data?.value,
    () => undefined,
  );
  const known = getAllDeviceByRoom(appStore.getState().room.room).map(
    (device) => extraOf(device).uuid,
  );
  const highest = Math.max(0, ...[counted, ...known].map((value) => Number(value) || 0));
  let address = highest + 1;
  while (settings.reservedLedAddresses.includes(address)) address++;
  await addMetaDevice(house.id, DLedCmd.META_KEY_DLED_ADDRESS, address);
  return address;
}

export const newNetwork = async (): Promise<LedNetwork> => ({
  netkey: newNetKey(),
  uuid: await getDledAddress(),
  root: null,
  members: [],
});

/** The Wi-Fi of a network's root; all lamps know it, so that another one can take its place. */
export interface Wifi {
  ssid: string;
  pass: string;
}
export const wifiOf = ({ root }: LedNetwork): Wifi | undefined =>
  root?.ssidWifi ? { ssid: String(root.ssidWifi), pass: String(root.ssidPass ?? '') } : undefined;
