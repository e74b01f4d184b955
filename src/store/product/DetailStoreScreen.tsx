import { useEffect, useState } from 'react';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { loadMissing } from '../cart';
import { StoreFrame } from '../parts/StoreAppBar';
import { ProductDetail } from './ProductDetail';

/** What the front page tells of a product: it shows until the server has told the rest. */
function knownProduct(id: Id) {
  const { categorys, productSuggests } = appStore.getState().store;
  const sections = [productSuggests, ...(categorys ?? []).map(({ products }) => products)];
  return sections.flatMap((products) => products ?? []).find(({ id: one }) => equalVal(one, id));
}

/** A product on a screen of its own. */
export function DetailStoreScreen({ route: { params } }: { route: { params: { id: Id } } }) {
  const { id } = params;
  const [known] = useState(() => knownProduct(id));
  useEffect(() => void loadMissing(), []);
  return (
    <StoreFrame hasFoot title={translate('store.product')} showCart>
      <ProductDetail id={id} known={known} />
    </StoreFrame>
  );
}
