import { queryOptions } from '@tanstack/react-query';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import type { StoreProduct } from '../records';

/** This endpoint uses different names for some fields. */
interface MeasuringProduct extends StoreProduct {
  name?: string;
  image?: string;
}

/** Products that measure electricity */
export const measuringProductsQuery = queryOptions({
  queryKey: ['measuringProducts'],
  async queryFn() {
    const url = ApiUrlTable.urlGetListDeviceSupportPowerMeasure();
    const { data } = await RequestClient.get<MeasuringProduct[] | null>(url);
    return (data ?? []).map(
      ({ name, image, ...product }): StoreProduct => ({
        ...product,
        name_products: product.name_products ?? name,
        images: product.images ?? image ?? product.product_code?.[0]?.image,
      }),
    );
  },
});
