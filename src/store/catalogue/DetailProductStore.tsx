import { useQuery } from '@tanstack/react-query';
import { ScrollView, View } from 'react-native';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { FetchedView } from '../../components/fetched/FetchedView';
import { DynamicHeightWebViewStore } from '../../components/html/DynamicHeightWebViewStore';
import { StoreFrame } from '../parts/StoreAppBar';
import { Gallery } from './Gallery';
import { catalogueItemQuery } from './items';

/** Pictures and description of a product in the catalogue. Products can't be ordered here. */
export function DetailProductStore({ route }: { route: { params: { id: Id } } }) {
  const styles = useStyles();
  const { id } = route.params;
  const fetched = useQuery(catalogueItemQuery(id));

  return (
    <StoreFrame title={fetched.data?.name ?? translate('store.product')}>
      <FetchedView of={fetched}>
        {(product) => (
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
        )}
      </FetchedView>
    </StoreFrame>
  );
}

const useStyles = makeStyles(({ store }) => ({
  description: { padding: space.l, backgroundColor: store.bgDetailProduct },
}));
