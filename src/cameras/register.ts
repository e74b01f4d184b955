import type { UserRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { settings } from '../app/settings';
import { loginOf } from './cloud';

// The maker's own register of his cameras: who has taken which into use.

const ask = <T>(path: string, fields: Record<string, string | number>) =>
  RequestClient.post<T>(`${settings.services.cameraServer}${path}`, fields);

const accountOf = (user: UserRecord) => {
  const { uname, upass } = loginOf(user);
  return { user_id: uname, pass: upass };
};

/** Makes a camera known that has just been built. */
export const registerDeviceVN = (serial: string) => ask('Device/add', { serial });

export const addDeviceToServerVizo = (user: UserRecord, serial: string, isActive: boolean) =>
  ask('UserDevice/add', { ...accountOf(user), serial, is_active: isActive ? 1 : 0 });

/** The serial numbers of the cameras that the user has taken into use himself. */
export const getArrDeviceOfUserServerVizo = async (user: UserRecord) =>
  (
    (await ask<{ serial: string }[] | null>('UserDevice/listDeviceOfUser', accountOf(user))).data ??
    []
  ).map(({ serial }) => serial);
