import { checkValidateEmail } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id, UserRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { settings } from '../app/settings';
import { appStore } from '../app/store';
import { setListHouseShared } from '../house/slices/house';
import type { Recipient } from './recipients';
import {
  type ShareListEntry,
  setDevicePendingReceived,
  setDeviceReceived,
  setDeviceShared,
} from './slices';

/** The account behind a phone number or an e-mail address. Fails when there is none. */
export const getInfoByPhone = (contact: string) =>
  RequestClient.get<UserRecord>(
    checkValidateEmail(contact)
      ? ApiUrlTable.urlGetProfileByEmail(contact, settings.appRole)
      : ApiUrlTable.urlGetProfileByPhoneV2(contact, settings.appRole),
  );

// Devices

export type Rights = { permission: readonly string[] } | { share_permission: number };

/**
 * Shares one device, or several in one go: either all are shared or none. Without rights the server gives the
 * usual ones.
 */
export const shareDevices = (
  devices: readonly Pick<DeviceRecord, 'id'>[],
  { field }: Recipient,
  rights?: Rights,
) => {
  const given =
    rights && 'permission' in rights ? { permission: JSON.stringify(rights.permission) } : rights;
  const [only] = devices;
  return only && devices.length === 1
    ? RequestClient.asUser(ApiUrlTable.urlShareDevice(), { device_id: only.id, ...given, ...field })
    : RequestClient.asUser(ApiUrlTable.urlShareMultiDevice(), {
        arr_device: JSON.stringify(devices.map(({ id }) => id)),
        ...given,
        ...field,
      });
};

export const updateSharePermission = (user_id: Id, device_id: string, keys: readonly string[]) =>
  RequestClient.asUser(ApiUrlTable.urlUpdateSharePermission(), {
    user_id,
    device_id,
    permission: JSON.stringify(keys),
  });

/** Takes a share that somebody offers with a QR code. The code must not say who asks for it. */
export const shareDeviceByQrCode = (offer: Readonly<Record<string, Id>>) =>
  RequestClient.post(ApiUrlTable.urlShareDeviceByQrCode(), { ...offer, token_id: myToken() });

/** These lists carry the settings of a device as text. */
function withExtra(entry: ShareListEntry): ShareListEntry {
  const extra: unknown = entry.data_extra;
  if (typeof extra !== 'string' || !extra) return entry;
  try {
    return { ...entry, data_extra: JSON.parse(extra) };
  } catch {
    return { ...entry, data_extra: '' };
  }
}

export async function getDeviceReceived() {
  const { data } = await RequestClient.getP<ShareListEntry[] | null>(
    ApiUrlTable.urlListDeviceReceived(),
    { token_id: myToken(), device_invite: 2 },
  );
  appStore.dispatch(setDeviceReceived((data ?? []).map(withExtra)));
}

export async function loadSharedDevices() {
  const { data } = await RequestClient.getP<ShareListEntry[] | null>(
    ApiUrlTable.urlListDeviceShared(),
    { token_id: myToken() },
  );
  appStore.dispatch(setDeviceShared((data ?? []).map(withExtra)));
}

export async function getListDevicePendingReceived() {
  const { data } = await RequestClient.get<ShareListEntry[] | null>(
    ApiUrlTable.urlListDevicePendingReceived(myToken()),
  );
  appStore.dispatch(setDevicePendingReceived((data ?? []).map(withExtra)));
}

const idsOf = (entries: readonly Pick<ShareListEntry, 'id'>[]) =>
  JSON.stringify(entries.map(({ id }) => id));

export const acceptDevices = (entries: readonly ShareListEntry[], home_id: Id, room_id: Id) =>
  RequestClient.asUser(ApiUrlTable.urlAcceptMultiDevice(), {
    arr_device: idsOf(entries),
    home_id,
    room_id,
  });
export const denyDevices = (entries: readonly ShareListEntry[]) =>
  RequestClient.asUser(ApiUrlTable.urlDenyMultiDevice(), { arr_device: idsOf(entries) });

/** Gives devices, with all their channels, to somebody else for good. */
export const changeDeviceOwnership = (rootIds: readonly string[], phone: string) =>
  RequestClient.post(ApiUrlTable.changeDeviceOwnership(), {
    token: myToken(),
    phone,
    device_root_id: JSON.stringify(rootIds),
  });

// Houses and rooms

const houseIds = (houses: readonly HouseRecord[]) => JSON.stringify(houses.map(({ id }) => id));

export const shareHome = (
  houses: readonly HouseRecord[],
  { field }: Recipient,
  share_permission: number,
) =>
  RequestClient.asUser(ApiUrlTable.urlShareHome(), {
    home_id: houseIds(houses),
    share_permission,
    ...field,
  });

/** Offers a house to a new owner, who still has to accept it. */
export const changeHouseOwnership = ({ id }: HouseRecord, { field }: Recipient) =>
  RequestClient.asUser(ApiUrlTable.urlChangeHouseOwnership(), { home_id: id, ...field });

export const shareRoom = (roomIds: readonly Id[], phone: string) =>
  RequestClient.asUser(ApiUrlTable.urlShareRoom(), {
    phone,
    room_id: String(roomIds.length === 1 ? roomIds[0] : JSON.stringify(roomIds)),
  });

export const acceptHouse = (home_id: Id) =>
  RequestClient.asUser(ApiUrlTable.urlAcceptHouse(), { home_id });
export const denyHouse = (home_id: Id) =>
  RequestClient.asUser(ApiUrlTable.urlDenyHouse(), { home_id });
/** Ends the share of a house, from either side. */
export const deleteHomeShared = ({ user_home_id = '' }: HouseRecord) =>
  RequestClient.asUser(ApiUrlTable.urlDeleteHomeShared(), { user_home_id });

export async function loadSharedHouses() {
  const { data } = await RequestClient.get<HouseRecord[] | null>(
    ApiUrlTable.urlListHouseShared(myToken()),
  );
  appStore.dispatch(setListHouseShared(data ?? []));
}
