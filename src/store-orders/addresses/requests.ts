import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import type { Place, StoreAddressInfo } from '../../store/records';
import { setPlaces } from '../../store/slices/orders';

/** The provinces, the districts of a province, or the wards of a district. */
export interface PlacesOf {
  kind: 'province' | 'district' | 'ward';
  /** the place around them */
  within?: Id;
}

const urls = {
  province: () => ApiUrlTable.urlGetListProvince(),
  district: (within: Id) => ApiUrlTable.urlGetListDistrict(within),
  ward: (within: Id) => ApiUrlTable.urlGetListWard(within),
};

export const keyOfPlaces = ({ kind, within = '' }: PlacesOf) => `${kind} ${within}`;

/** Loads places into the store. */
export async function loadPlaces({ kind, within = '' }: PlacesOf) {
  const { data } = await RequestClient.get<Place[] | null>(urls[kind](within));
  appStore.dispatch(setPlaces(keyOfPlaces({ kind, within }), data ?? []));
}

/** A user has one address: the new one takes the place of that before. */
export const addOrUpdateInfo = (info: StoreAddressInfo & { user_id: Id }) =>
  RequestClient.post<StoreAddressInfo | null>(ApiUrlTable.urlSaveStoreAddress(), { ...info });
