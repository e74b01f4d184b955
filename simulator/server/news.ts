import { type Account, type House, table, type World } from '../world';
import { invitationCounts } from './alarmGroups';
import { houseOfUser } from './houses';
import type { Requests } from './request';
import { warrantyCounts } from './rewardPosts';
import { asUser } from './sessions';

/** A campaign that opens above a screen of the app. */
interface Popup {
  id: number;
  /** "home" or "store" */
  display_location: string;
  /** addresses of pictures behind this simulator's own */
  image: string[];
  type_data: string;
  data: string;
}

interface News {
  /** how much of each kind waits for the user, by its `type` in the notice list */
  waiting: Record<string, number>;
  popup: Popup | null;
  /** what was reported of campaigns */
  looks: Record<string, string>[];
}

/** What the server has to tell, beside what follows from the houses themselves. */
export const news = table<News>(() => ({ waiting: {}, popup: null, looks: [] }));

/** after everything that the maker has to say */
const JUST_NOW = '2024-05-05 08:00:00';

/** What waits for a user, as the start of his home screen counts it. */
export function noticesOf(world: World, user: Account) {
  const offers = world.houses.filter(({ offeredTo }) => offeredTo === user).length;
  const devices = world.shares.filter(({ guest, room }) => guest === user && !room).length;
  const invitations = world.houses.filter(({ members }) =>
    members.some(({ account, isAsked }) => account === user && isAsked),
  ).length;
  const waiting = {
    home_received_transfers: offers,
    ...(devices && { device_receive: devices }),
    ...(invitations && { home_not_active: invitations }),
    ...invitationCounts(world, user),
    ...warrantyCounts(world, user),
    ...news(world).waiting,
  };
  return Object.entries(waiting).map(([type, value], index) => ({
    ...{ type, value, id: index + 1 },
    timecreate: JUST_NOW,
  }));
}

/** Lamps that somebody could have switched every evening. */
const suggestionsFor = (house: House) =>
  house.rooms
    .flatMap((room) => room.rows)
    .filter(({ name }) => /light|lamp/i.test(name))
    .slice(-3)
    .map(({ id, device, channel }, index) => ({
      ...{ id, root_id: device.id, index_root: channel },
      ...{ action: 'on', hour: 18 + index, minute: 5 },
    }));

export const newsRequests: Requests = {
  'Device/getSuggestOfHome': asUser(({ world, user, fields }) =>
    suggestionsFor(houseOfUser(world, user, fields.home_id)),
  ),
};

/** The part of the store that comes to the home screen. */
export const campaigns: Requests = {
  'popup/get': ({ world, origin }) => {
    const { popup } = news(world);
    return popup ? [{ ...popup, image: popup.image.map((path) => origin + path) }] : [];
  },
  'popup/mark_action': ({ world, fields }) => void news(world).looks.push(fields),
};
