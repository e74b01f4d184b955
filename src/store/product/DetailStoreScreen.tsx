import { useEffect } from 'react';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { loadMissing } from '../cart';
import { StoreFrame } from '../parts/StoreAppBar';
import type { StoreProduct } from '../records';
import { ProductDetail } from './ProductDetail';

interface DetailStoreScreenProps {
  route: {
    params?: {
      /** the product, or no more of it than its id */
      ITEM?: StoreProduct;
      /** from a link */
      id?: Id;
    };
  };
}

/** A product on a screen of its own. */
export function DetailStoreScreen({ route: { params } }: DetailStoreScreenProps) {
  useEffect(() => void loadMissing(), []);
  return (
    <StoreFrame hasFoot title={translate('store.product')} showCart>
      <ProductDetail id={params?.ITEM?.id ?? params?.id ?? ''} known={params?.ITEM} />
    </StoreFrame>
  );
}
