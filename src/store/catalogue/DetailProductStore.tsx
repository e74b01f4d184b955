import { useCallback, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { DynamicHeightWebViewStore } from '../../components/html/DynamicHeightWebViewStore';
import { LoadingView } from '../../components/LoadingView';
import { LoadAgain } from '../parts/LoadAgain';
import { StoreFrame } from '../parts/StoreAppBar';
import { Gallery } from './Gallery';
import { type CatalogueItem, getProductByIdIdStore } from './items';

interface DetailProductStoreProps {
  route: { params?: { id?: Id; product?: CatalogueItem } };
}

/** A product of the catalogue: pictures and a description. It is not sold here. */
export function DetailProductStore({ route: { params } }: DetailProductStoreProps) {
  const styles = useStyles();
  const id = params?.id;
  const [product, setProduct] = useState(id === undefined ? params?.product : undefined);
  const [isLoading, setLoading] = useState(id !== undefined);
  const load = useCallback(async () => {
    if (id === undefined) return;
    setLoading(true);
    try {
      setProduct((await getProductByIdIdStore(id)) ?? undefined);
    } catch {
      // The screen says it, and offers to load again.
    }
    setLoading(false);
  }, [id]);
  useEffect(() => void load(), [load]);

  return (
    <StoreFrame title={product?.name ?? translate('store.product')}>
      {product ? (
        <ScrollView>
          <Gallery
            pictures={(product.images ?? []).map(({ src }) => src)}
            height={Math.min(WIDTH_SCREEN, 480)}
            interval={4000}
          />
          {product.description ? (
            <View style={styles.description}>
              <DynamicHeightWebViewStore description={product.description} />
            </View>
          ) : null}
        </ScrollView>
      ) : isLoading ? (
        <LoadingView style={styles.busy} />
      ) : (
        <LoadAgain text={translate('store.productFailed')} onReload={load} />
      )}
    </StoreFrame>
  );
}

const useStyles = makeStyles(({ store }) => ({
  busy: { flex: 1 },
  description: { padding: space.l, backgroundColor: store.bgDetailProduct },
}));
