import type { DeviceMetaEntry, Id } from '../records';
import { md5Hex } from '../secure';
import { currentUser } from '../session';
import { type Params, RequestClient } from './RequestClient';
import { ApiUrlTable } from './urls';

/** Requests about what the server notes on a device, sent for the signed-in user. */
const post = <T = unknown>(url: string, params: Params) =>
  RequestClient.post<T>(url, { token_id: currentUser()?.token_id ?? '', ...params });

export const addMetaDevice = (data_id: Id, meta_key: string, value: string | number) =>
  post<DeviceMetaEntry>(ApiUrlTable.urlAddMetaData(), { data_id, meta_key, value });

export const getMetaDevice = (data_id: Id, meta_key: string) =>
  post<{ value: string }>(ApiUrlTable.urlGetMeta(), { data_id, meta_key });

export const deleteMetaDevice = (meta_id: Id) => post(ApiUrlTable.urlDeleteMeta(), { meta_id });

export interface ActionHistoryEntry {
  description: string;
  action_time: string;
}
export const getHistoryDoor = (device_id: Id) =>
  post<ActionHistoryEntry[]>(ApiUrlTable.urlDeviceActionHistory(), { device_id });

/** Succeeds when it is the password of the account. */
export const checkPassword = (password: string) =>
  post(ApiUrlTable.urlCheckPass(), { password: md5Hex(password) });

/** The alarms that lock and unlock a door. */
export const apiCheckAlarmAutoLockDoor = (device_id: Id) =>
  post(ApiUrlTable.getAlarmSecurityDoor(), { device_id });

/** Whether voice assistants may control a device. */
export const onChangerSateGoogleHomeService = (root_id: string, gg_access: string | number) =>
  post(ApiUrlTable.urlUpdateDeviceRoot(), { root_id, gg_access });
