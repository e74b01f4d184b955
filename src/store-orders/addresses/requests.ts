import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import type { Place, StoreAddressInfo } from '../../store/records';
import { setListProvince } from '../../store/slices';

/** Loads all provinces into the store. */
export async function getListProvince() {
  const { data } = await RequestClient.get<Place[] | null>(ApiUrlTable.urlGetListProvince());
  appStore.dispatch(setListProvince(data ?? []));
}

export const getListDistrict = (provinceId: Id) =>
  RequestClient.get<Place[] | null>(ApiUrlTable.urlGetListDistrict(provinceId));

export const getListWard = (districtId: Id) =>
  RequestClient.get<Place[] | null>(ApiUrlTable.urlGetListWard(districtId));

/** A user has one address: the new one takes the place of that before. */
export const addOrUpdateInfo = (info: StoreAddressInfo & { user_id: Id }) =>
  RequestClient.post<StoreAddressInfo | null>(ApiUrlTable.urlSaveStoreAddress(), { ...info });
