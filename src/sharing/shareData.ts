import type { Id } from '../app/records';
import { type AccessChange, isSamePerson } from './person';
import type { Recipient } from './recipients';
import type { Rights } from './steps';
import type { Period } from './timeLimits';

/** A request that changes shares of devices on the server. */
export type Request =
  | { is: 'devices'; to: Recipient['field']; rights?: Rights }
  | { is: 'rooms'; ids: readonly Id[]; to: Recipient['field'] }
  /** `again`: the device has to be shared again, because the level of the share changes, too */
  | { is: 'permission'; keys: readonly string[]; again?: Recipient['field'] }
  | { is: 'end' };

export interface ShareChange extends AccessChange {
  /** If set, the guest may only control the device during these hours, or at any time if there are none. */
  hours?: readonly Period[];
}

export interface ShareData {
  request: Request;
  /** Whose access changes to which devices */
  changes: readonly ShareChange[];
  /** The manufacturers' clouds are up to date, because the user keeps the permission to control the devices. */
  keepsControl?: boolean;
  /** The server has already made the change. */
  isSent?: true;
}

export const isSameChange = (one: AccessChange) => (other: AccessChange) =>
  one.device.id === other.device.id && isSamePerson(one.person, other.person);

/** Returns what a newer change leaves of an earlier one; undefined if it replaces all of it. */
export function remainderOf(earlier: ShareData, newer: ShareData): ShareData | undefined {
  const { request } = earlier;
  const changes = earlier.changes.filter((change) => !newer.changes.some(isSameChange(change)));
  if (changes.length === earlier.changes.length) return earlier;
  if (changes.length === 0) return undefined;
  // Rooms can only be shared as a whole.
  const left: Request = request.is === 'rooms' ? { is: 'devices', to: request.to } : request;
  return { ...earlier, changes, request: left };
}
