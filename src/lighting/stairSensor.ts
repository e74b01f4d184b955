import type { DeviceRecord, Id } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentHouse, currentUser } from '../app/session';

/** The automation with which the server lets a sensor switch the stairs. */
export interface StairCollection {
  id: Id;
  condition?: { device_id: Id }[];
}

const token = () => ({ token_id: currentUser()?.token_id ?? '' });

export async function getCollectionStair({ id }: DeviceRecord) {
  const { data } = await RequestClient.post<StairCollection | null>(
    ApiUrlTable.getCollectionStair(),
    { ...token(), device_id: id },
  );
  return data?.id === undefined ? undefined : data;
}

export const linkStairSwitch = (stairs: DeviceRecord, sensor: DeviceRecord) =>
  RequestClient.post(ApiUrlTable.linkStairSwitch(), {
    ...token(),
    home_id: currentHouse()?.id ?? '',
    stair_switch_id: stairs.id,
    mos_sensor_id: sensor.id,
  });

export const deleteCollection = ({ id }: StairCollection) =>
  RequestClient.post(ApiUrlTable.urlDeleteAutoCollection(), { ...token(), collection_id: id });
