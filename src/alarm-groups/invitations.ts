import type { Id } from '../app/records';

/** Somebody invites the user to a group of anti-theft alarms, or of radio hubs. */
export interface TeamInvitation {
  /** of the group */
  id: Id;
  /** of the group; an anti-theft group is named after its owner's phone number */
  name: string;
  /** who invites */
  user_share: string;
}
