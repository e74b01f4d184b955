import { queryOptions } from '@tanstack/react-query';
import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';

/** A product that measures electricity. Unlike other products, it has only one picture and no variants. */
export interface MeasuringProduct {
  id: Id;
  name: string;
  /** URL */
  image?: string;
}

export const measuringProductsQuery = queryOptions({
  queryKey: ['measuringProducts'],
  async queryFn() {
    const url = ApiUrlTable.urlGetListDeviceSupportPowerMeasure();
    return (await RequestClient.get<MeasuringProduct[] | null>(url)).data ?? [];
  },
});
