import type { HouseRecord, Id } from '../app/records';
import { type AccessChange, isSamePerson, type Person } from './person';
import type { Recipient } from './recipients';
import type { Rights } from './requests';
import type { Period } from './timeLimits';

/** A request that changes shares on the server. */
export type Request =
  | { is: 'devices'; to: Recipient['field']; rights?: Rights }
  | { is: 'rooms'; ids: readonly Id[]; to: Recipient['field'] }
  | { is: 'permission'; keys: readonly string[] }
  | { is: 'end' }
  | HouseRequest;
type HouseRequest = { houses: readonly SharedHouse[]; person: Person } & (
  | { is: 'houses'; to: Recipient['field']; level: number }
  | { is: 'endHouse' }
);
export type SharedHouse = Pick<HouseRecord, 'id' | 'name'>;

export interface ShareData {
  request: Request;
  /** The server has already made the change. */
  isSent?: true;
  /** If set, the new user may only control the device during these hours. */
  hours?: readonly Period[];
  /** Name of the other user, for messages. */
  name: string;
  /** The new permissions of a user with whom the device is already shared, for messages. */
  rights?: readonly string[];
  /** The first share of this user may not have reached the server yet. */
  isNew?: boolean;
  /** Whose access changes to which devices. Empty for houses: their devices are loaded once the server has the change. */
  changes: readonly AccessChange[];
  /** The user loses the permission to control the devices. */
  isEnd: boolean;
  /** The manufacturers' clouds are up to date, because the user keeps the permission to control the devices. */
  keepsControl?: boolean;
}

export const isOfHouses = (request: Request): request is HouseRequest =>
  request.is === 'houses' || request.is === 'endHouse';

const isSameChange = (one: AccessChange) => (other: AccessChange) =>
  one.device.id === other.device.id && isSamePerson(one.person, other.person);

/** Returns what a newer change leaves of an earlier one; undefined if it replaces all of it. */
export function remainderOf(earlier: ShareData, newer: ShareData): ShareData | undefined {
  const { request } = earlier;
  if (isOfHouses(request) || isOfHouses(newer.request)) {
    if (!isOfHouses(request) || !isOfHouses(newer.request)) return earlier;
    const { houses, person } = newer.request;
    if (!isSamePerson(request.person, person)) return earlier;
    const left = request.houses.filter(({ id }) => !houses.some((one) => id === one.id));
    if (left.length === request.houses.length) return earlier;
    return left.length > 0 ? { ...earlier, request: { ...request, houses: left } } : undefined;
  }
  const changes = earlier.changes.filter((change) => !newer.changes.some(isSameChange(change)));
  if (changes.length === earlier.changes.length) return earlier;
  if (changes.length === 0) return undefined;
  // Rooms can only be shared as a whole.
  const left: Request = request.is === 'rooms' ? { is: 'devices', to: request.to } : request;
  return { ...earlier, changes, request: left };
}
