import { KEY_ALL_PERMISSION_ACCEPTED, KEY_FULL_PERMISSION } from '../app/constants/roles';
import { checkValidateEmail, equalVal } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id, RoomRecord, UserRecord } from '../app/records';
import { done, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse, myToken } from '../app/session';
import { settings } from '../app/settings';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { getAllDeviceByRoom } from '../device/lookup';
import { askHousesOnOffer } from '../house/ownership';
import { devicesOfHouse } from '../house/received';
import { setListHouseShared } from '../house/slices/house';
import { rightsOf } from './permissions';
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

const askShared = async () =>
  (
    await RequestClient.getP<ShareListEntry[] | null>(ApiUrlTable.urlListDeviceShared(), {
      token_id: myToken(),
    })
  ).data ?? [];

const isPerson = ({ field }: Recipient, { phone, email }: { phone?: string; email?: string }) =>
  'phone' in field ? field.phone === phone : field.email === email;

const isAllowed = (entry: ShareListEntry, rights: Rights) => {
  if ('share_permission' in rights)
    return equalVal(entry.share_permission, rights.share_permission);
  const granted = rightsOf({ permission: entry.permission });
  return (
    granted.includes(KEY_ALL_PERMISSION_ACCEPTED) ||
    (granted.length === rights.permission.length &&
      rights.permission.every((key) => granted.includes(key)))
  );
};

/** Looks whether somebody has all of these, with the rights that he was given. */
const hasGot = async (
  devices: readonly Pick<DeviceRecord, 'id'>[],
  { field }: Recipient,
  rights?: Rights,
) => {
  const his = (entries: readonly ShareListEntry[]) =>
    entries.filter(
      ({ id, user_phone: phone, user_email: email }) =>
        isPerson({ field }, { phone, email }) && devices.some((device) => equalVal(device.id, id)),
    );
  const known = rights
    ? null
    : (appStore.getState().device.shared ?? (await askShared().catch(() => null)));
  const wasNew = known && his(known).length < devices.length;
  return async () => {
    const entries = his(await askShared());
    if (entries.length < devices.length) return false;
    if (rights) return entries.every((entry) => isAllowed(entry, rights));
    // He may have had them all before, with other rights than the usual ones.
    if (!wasNew) throw translate('noAnswerLookFirst');
    return true;
  };
};

/**
 * Shares one device, or several in one go: either all are shared or none. Without rights the server gives the
 * usual ones.
 */
export const shareDevices = async (
  devices: readonly Pick<DeviceRecord, 'id'>[],
  to: Recipient,
  rights?: Rights,
) => {
  const { field } = to;
  const given =
    rights && 'permission' in rights
      ? {
          permission: JSON.stringify(rights.permission),
          // All single rights do not open what asks for the whole.
          ...(rights.permission.includes(KEY_ALL_PERMISSION_ACCEPTED) && {
            share_permission: KEY_FULL_PERMISSION,
          }),
        }
      : rights;
  const [only] = devices;
  const ids = JSON.stringify(devices.map(({ id }) => id));
  return done(
    await once({
      name: ['share', ids, given, field],
      send: () =>
        only && devices.length === 1
          ? RequestClient.asUser(ApiUrlTable.urlShareDevice(), {
              ...{ device_id: only.id, ...given, ...field },
            })
          : RequestClient.asUser(ApiUrlTable.urlShareMultiDevice(), {
              ...{ arr_device: ids, ...given, ...field },
            }),
      look: await hasGot(devices, to, rights),
    }),
  );
};

export const updateSharePermission = (user_id: Id, device_id: string, keys: readonly string[]) =>
  RequestClient.asUser(ApiUrlTable.urlUpdateSharePermission(), {
    user_id,
    device_id,
    permission: JSON.stringify(keys),
  });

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

export const askReceived = async () =>
  (
    await RequestClient.getP<ShareListEntry[] | null>(ApiUrlTable.urlListDeviceReceived(), {
      token_id: myToken(),
      device_invite: 2,
    })
  ).data ?? [];

export async function getDeviceReceived() {
  appStore.dispatch(setDeviceReceived((await askReceived()).map(withExtra)));
}

export async function loadSharedDevices() {
  appStore.dispatch(setDeviceShared((await askShared()).map(withExtra)));
}

export const askOffers = async () =>
  (
    await RequestClient.get<ShareListEntry[] | null>(
      ApiUrlTable.urlListDevicePendingReceived(myToken()),
    )
  ).data ?? [];

export async function getListDevicePendingReceived() {
  appStore.dispatch(setDevicePendingReceived((await askOffers()).map(withExtra)));
}

/** Takes a share that somebody offers with a QR code. The code must not say who asks for it. */
export const shareDeviceByQrCode = async (offer: Readonly<Record<string, Id>>) =>
  done(
    await once({
      name: ['take share', offer],
      send: () =>
        RequestClient.post(ApiUrlTable.urlShareDeviceByQrCode(), { ...offer, token_id: myToken() }),
      look: async () =>
        [...(await askOffers()), ...(await askReceived())].some(({ id }) =>
          equalVal(id, offer.device_id),
        ),
    }),
  );

const idsOf = (entries: readonly Pick<ShareListEntry, 'id'>[]) =>
  JSON.stringify(entries.map(({ id }) => id));

/** Answers offers. An offer that has been answered is none any more. */
const answerOffers = async (url: string, entries: readonly ShareListEntry[], place = {}) => {
  const fields = { arr_device: idsOf(entries), ...place };
  return done(
    await once({
      name: [url, fields],
      send: () => RequestClient.asUser(url, fields),
      look: async () => {
        const offers = await askOffers();
        return !entries.some(({ id }) => offers.some((offer) => equalVal(offer.id, id)));
      },
    }),
  );
};
export const acceptDevices = (entries: readonly ShareListEntry[], home_id: Id, room_id: Id) =>
  answerOffers(ApiUrlTable.urlAcceptMultiDevice(), entries, { home_id, room_id });
export const denyDevices = (entries: readonly ShareListEntry[]) =>
  answerOffers(ApiUrlTable.urlDenyMultiDevice(), entries);

/** Gives devices of the current house, with all their channels, to somebody else for good. */
export const changeDeviceOwnership = async (rootIds: readonly string[], phone: string) => {
  const fields = { phone, device_root_id: JSON.stringify(rootIds) };
  const houseId = currentHouse()?.id ?? '';
  return done(
    await once({
      name: ['hand over', fields],
      send: () =>
        RequestClient.post(ApiUrlTable.changeDeviceOwnership(), { token: myToken(), ...fields }),
      look: async () =>
        !(await devicesOfHouse(houseId)).some(({ root_id }) => rootIds.includes(root_id)),
    }),
  );
};

// Houses and rooms

const houseIds = (houses: readonly HouseRecord[]) => JSON.stringify(houses.map(({ id }) => id));

const askSharedHouses = async () =>
  (await RequestClient.get<HouseRecord[] | null>(ApiUrlTable.urlListHouseShared(myToken()))).data ??
  [];

export const shareHome = async (
  houses: readonly HouseRecord[],
  to: Recipient,
  share_permission: number,
) => {
  const fields = { home_id: houseIds(houses), share_permission, ...to.field };
  return done(
    await once({
      name: ['share house', fields],
      send: () => RequestClient.asUser(ApiUrlTable.urlShareHome(), fields),
      look: async () => {
        const shared = await askSharedHouses();
        return houses.every(({ id }) =>
          shared.some(
            (entry) =>
              equalVal(entry.id, id) &&
              equalVal(entry.share_permission, share_permission) &&
              isPerson(to, entry),
          ),
        );
      },
    }),
  );
};

/** Offers a house to a new owner, who still has to accept it. */
export const changeHouseOwnership = async ({ id: home_id }: HouseRecord, to: Recipient) => {
  const fields = { home_id, ...to.field };
  return done(
    await once({
      name: ['hand over house', fields],
      send: () => RequestClient.asUser(ApiUrlTable.urlChangeHouseOwnership(), fields),
      look: async () =>
        (await askHousesOnOffer()).some(
          ({ id, u_receive_phone: phone, u_receive_email: email }) =>
            equalVal(id, home_id) && isPerson(to, { phone, email }),
        ),
    }),
  );
};

/** Shares all that stands in these rooms now. */
export const shareRoom = async (rooms: readonly RoomRecord[], to: Recipient) => {
  const ids = rooms.map(({ id }) => id);
  const room_id = String(ids.length === 1 ? ids[0] : JSON.stringify(ids));
  return done(
    await once({
      name: ['share room', room_id, to.field],
      send: () => RequestClient.asUser(ApiUrlTable.urlShareRoom(), { ...to.field, room_id }),
      look: await hasGot(getAllDeviceByRoom(rooms), to),
    }),
  );
};

/** Answers the offer of a house. `isAnswered`: what the list of received houses says of it then. */
const answerOffer = async (
  url: string,
  home_id: Id,
  isAnswered: (house: HouseRecord | undefined) => boolean,
) =>
  done(
    await once({
      name: [url, home_id],
      send: () => RequestClient.asUser(url, { home_id }),
      look: async () => {
        const { data } = await RequestClient.get<HouseRecord[] | null>(
          ApiUrlTable.urlGetListHomeReceived(myToken()),
        );
        return isAnswered((data ?? []).find(({ id }) => equalVal(id, home_id)));
      },
    }),
  );
export const acceptHouse = (home_id: Id) =>
  answerOffer(ApiUrlTable.urlAcceptHouse(), home_id, (house) => equalVal(house?.active, 1));
export const denyHouse = (home_id: Id) =>
  answerOffer(ApiUrlTable.urlDenyHouse(), home_id, (house) => !house);
/** Ends the share of a house, from either side. */
export const deleteHomeShared = ({ user_home_id = '' }: HouseRecord) =>
  RequestClient.asUser(ApiUrlTable.urlDeleteHomeShared(), { user_home_id });

export async function loadSharedHouses() {
  appStore.dispatch(setListHouseShared(await askSharedHouses()));
}
