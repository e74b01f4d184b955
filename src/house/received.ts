import type { HouseRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { setHouseReceived } from './slices/house';

/** Loads the houses that others share with the user, accepted or not. When it fails, the known ones stay. */
export const getHomeReceived = () =>
  RequestClient.get<HouseRecord[] | null>(
    ApiUrlTable.urlGetListHomeReceived(currentUser()?.token_id ?? ''),
  ).then(
    ({ data }) => void appStore.dispatch(setHouseReceived(data ?? [])),
    () => {},
  );
