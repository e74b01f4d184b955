import { useEffect, useRef } from 'react';
import { ScrollView, View } from 'react-native';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { LoadingView } from '../../components/LoadingView';
import { LoadAgain } from '../parts/LoadAgain';
import { StoreFrame } from '../parts/StoreAppBar';
import type { StoreProduct } from '../records';
import { loadMissing } from '../requests';
import { ReviewScreen } from '../reviews/ReviewScreen';
import { type AddToCartBadgeHandle, AddToCartBadgeView } from './AddToCartBadgeView';
import { HeaderDetailSliderView1 } from './HeaderDetailSliderView1';
import { ProductDescription, ProductFacts } from './ProductFacts';
import { Purchase } from './Purchase';
import { useViewStatistics } from './sharing';
import { useProduct } from './useProduct';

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

/** A product: its pictures, what it costs, what buyers say, and the way into the cart. */
export function DetailStoreScreen({ route: { params } }: DetailStoreScreenProps) {
  const id = params?.ITEM?.id ?? params?.id ?? '';
  const styles = useStyles();
  const { product, feedback, isLoading, getProductByID } = useProduct(id, params?.ITEM);
  const badge = useRef<AddToCartBadgeHandle>(null);
  const onScroll = useViewStatistics(id, !!product);
  useEffect(() => void loadMissing(), []);

  return (
    <StoreFrame title={translate('store.product')} showCart>
      {product ? (
        <>
          <ScrollView onScroll={onScroll} scrollEventThrottle={100}>
            <HeaderDetailSliderView1 product={product} />
            <ProductFacts product={product} />
            <ProductDescription html={product.description} />
            <View style={styles.reviews}>
              <ReviewScreen data={feedback} product={product} />
            </View>
          </ScrollView>
          <Purchase product={product} onAdded={() => badge.current?.show()} />
        </>
      ) : isLoading ? (
        <LoadingView style={styles.busy} />
      ) : (
        <LoadAgain text={translate('store.productFailed')} onReload={getProductByID} />
      )}
      <AddToCartBadgeView ref={badge} />
    </StoreFrame>
  );
}

const useStyles = makeStyles(({ store }) => ({
  busy: { flex: 1 },
  reviews: { paddingHorizontal: space.l, backgroundColor: store.bgDetailProduct },
}));
