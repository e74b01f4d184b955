import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentUser } from '../../app/session';

const token_id = () => currentUser()?.token_id ?? '';

/** What it takes to speak to a hub. */
export type RfHub = Pick<DeviceRecord, 'root_id' | 'root_type' | 'topicsub'>;

/** What the server knows of a device that stands in no house of the user: its kind, or nothing. */
export const getDeviceInfoByRootID = (root_id: string) =>
  RequestClient.get<{ id: string; type: string } | null>(ApiUrlTable.urlGetInfoByRootID(root_id));

/** A door bell may ring at several hubs: the server knows which. */
export const getListHsrfOfDoorBell = (child_root_id: string) =>
  RequestClient.post<RfHub[] | null>(ApiUrlTable.urlGetListHsrfOfDoorBell(), {
    token_id: token_id(),
    child_root_id,
  });

/** The ids of the door bells that ring at a hub. */
export const getListRfHubChildDoorBell = (hub_root_id: string) =>
  RequestClient.post<{ id: string }[] | null>(ApiUrlTable.urlGetListChildDoorBellOfRfHub(), {
    token_id: token_id(),
    hub_root_id,
  });
