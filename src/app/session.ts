import type { HouseRecord, UserRecord } from './records';
import { appStore, useAppSelector } from './store';

/** The signed-in user, or null. A record that lacks `token_id` or `id` means that no user is signed in. */
export function currentUser(): UserRecord | null {
  const user = appStore.getState().user as Partial<UserRecord> | null | undefined;
  return user?.token_id && user.id !== undefined && user.id !== '' ? (user as UserRecord) : null;
}

/** The signed-in user, for code that only runs while there is one. */
export const signedInUser = () => currentUser() as UserRecord;

/** The user's token for URLs; "" if signed out. Forms don't need it, because `RequestClient.asUser` adds it. */
export const myToken = (): string => currentUser()?.token_id ?? '';

/** The house whose rooms and devices are on screen, or null. */
export const currentHouse = (): HouseRecord | null => appStore.getState().house?.house ?? null;
/** The id of the house whose rooms and devices are on screen. */
export const useHouseId = () => useAppSelector((state) => state.house.house?.id);

/** All houses that the user owns or shares; null until they are loaded. */
export const allHouses = () => appStore.getState().house.allHouse;
export const useAllHouses = () => useAppSelector((state) => state.house.allHouse);
