import type { HouseRecord, UserRecord } from './records';
import { appStore } from './store';

/** The signed-in user, or null. Marker records without `token_id` and `id` stand for no user. */
export function currentUser(): UserRecord | null {
  const user = appStore.getState().user as Partial<UserRecord> | null | undefined;
  return user?.token_id && user.id !== undefined && user.id !== '' ? (user as UserRecord) : null;
}

/** The token that goes with his requests, for addresses that carry it; forms are sent with `RequestClient.asUser`. */
export const myToken = (): string => currentUser()?.token_id ?? '';

/** The house whose rooms and devices are on screen, or null. */
export const currentHouse = (): HouseRecord | null => appStore.getState().house?.house ?? null;
