import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';

/** What it takes to speak to a hub. */
export type RfHub = Pick<DeviceRecord, 'root_id' | 'root_type' | 'topicsub'>;

/** What the server knows of a device that stands in no house of the user: its kind, or nothing. */
export const getDeviceInfoByRootID = (root_id: string) =>
  RequestClient.get<{ id: string; type: string } | null>(ApiUrlTable.urlGetInfoByRootID(root_id));

/** A door bell may ring at several hubs: the server knows which. */
export const getListHsrfOfDoorBell = (child_root_id: string) =>
  RequestClient.asUser<RfHub[] | null>(ApiUrlTable.urlGetListHsrfOfDoorBell(), {
    child_root_id,
  });

/** The ids of the door bells that ring at a hub. */
export const getListRfHubChildDoorBell = (hub_root_id: string) =>
  RequestClient.asUser<{ id: string }[] | null>(ApiUrlTable.urlGetListChildDoorBellOfRfHub(), {
    hub_root_id,
  });
