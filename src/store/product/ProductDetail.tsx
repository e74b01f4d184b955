import { useRef } from 'react';
import { ScrollView, View } from 'react-native';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { LoadingView } from '../../components/LoadingView';
import { LoadAgain } from '../parts/LoadAgain';
import type { StoreProduct } from '../records';
import { ReviewScreen } from '../reviews/ReviewScreen';
import { type AddToCartBadgeHandle, AddToCartBadgeView } from './AddToCartBadgeView';
import { HeaderDetailSliderView1 } from './HeaderDetailSliderView1';
import { ProductDescription, ProductFacts } from './ProductFacts';
import { Purchase } from './Purchase';
import { useViewStatistics } from './sharing';
import { useProduct } from './useProduct';

interface ProductDetailProps {
  id: Id;
  /** what is known of it already */
  known?: StoreProduct;
  /** runs before another screen opens */
  onLeave?: () => void;
}

/** A product: its pictures, what it costs, what buyers say, and the way into the cart. */
export function ProductDetail({ id, known, onLeave }: ProductDetailProps) {
  const styles = useStyles();
  const { product, feedback, isLoading, getProductByID } = useProduct(id, known);
  const badge = useRef<AddToCartBadgeHandle>(null);
  const onScroll = useViewStatistics(id, !!product);
  return (
    <>
      {product ? (
        <>
          <ScrollView onScroll={onScroll} scrollEventThrottle={100}>
            <HeaderDetailSliderView1 product={product} />
            <ProductFacts product={product} />
            <ProductDescription html={product.description} />
            <View style={styles.reviews}>
              <ReviewScreen data={feedback} product={product} callback={onLeave} />
            </View>
          </ScrollView>
          <Purchase product={product} onAdded={() => badge.current?.show()} onLeave={onLeave} />
        </>
      ) : isLoading ? (
        <LoadingView style={styles.busy} />
      ) : (
        <LoadAgain text={translate('store.productFailed')} onReload={getProductByID} />
      )}
      <AddToCartBadgeView ref={badge} />
    </>
  );
}

const useStyles = makeStyles(({ store }) => ({
  busy: { flex: 1 },
  reviews: { paddingHorizontal: space.l, backgroundColor: store.bgDetailProduct },
}));
