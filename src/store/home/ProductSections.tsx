import { useEffect, useRef } from 'react';
import { ScrollView, View } from 'react-native';
import { KEY_STORE_CATEGORY_SCREEN } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { fontWeight, space, TOUCH } from '../../app/theme/tokens';
import { TextButton } from '../../components/TextButton';
import { ItemProductNew } from '../parts/ItemProductNew';
import { TextViewStore } from '../parts/TextViewStore';
import type { StoreProduct } from '../records';

interface CategoryHorizonHomeViewProps {
  title: string;
  listProduct: readonly StoreProduct[];
  /** two columns in place of a row that slides */
  isGridView?: boolean;
  /** how many show here; all of them without it */
  numItemDisplay?: number;
  isSuggest?: boolean;
  hindShowAll?: boolean;
  /** runs before a suggested product opens */
  callback?: () => void;
}

/** Products under a title, which leads to all of them. */
export function CategoryHorizonHomeView(props: CategoryHorizonHomeViewProps) {
  const { title, listProduct, isGridView, numItemDisplay, isSuggest, hindShowAll } = props;
  const styles = useStyles();
  const shown = numItemDisplay ? listProduct.slice(0, numItemDisplay) : listProduct;
  const cards = shown.map((product, index) => (
    <View key={String(product.id)} style={isGridView ? styles.half : styles.slot}>
      <ItemProductNew
        product={product}
        itemIndex={index}
        isSuggest={isSuggest}
        isCheckVoucher
        closeSheet={props.callback}
      />
    </View>
  ));
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <TextViewStore role="heading" text={title} size={15} style={styles.title} />
        {hindShowAll ? null : (
          <TextButton
            text={translate('store.seeAll')}
            aria-label={`${translate('store.seeAll')}: ${title}`}
            onPress={() =>
              RootNavigator.navigate(KEY_STORE_CATEGORY_SCREEN, { title, listProduct })
            }
          />
        )}
      </View>
      {shown.length === 0 ? (
        <TextViewStore text={translate('store.empty')} style={styles.empty} />
      ) : isGridView ? (
        <View style={styles.grid}>{cards}</View>
      ) : (
        <Row count={listProduct.length}>{cards}</Row>
      )}
    </View>
  );
}

/** Somewhat more than two cards show, so that one sees that there are more. */
export const WIDTH_ITEM_STORE = Math.min(WIDTH_SCREEN, 600) / 2.3;
/** ms that the end of a row rests before the row goes back to its beginning */
const REST = 5000;

function Row({ count, children }: { count: number; children: React.ReactNode }) {
  const styles = useStyles();
  const row = useRef<ScrollView>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.row}
      onScrollBeginDrag={() => clearTimeout(timer.current)}
      onMomentumScrollEnd={({ nativeEvent }) => {
        clearTimeout(timer.current);
        const first = Math.round(nativeEvent.contentOffset.x / WIDTH_ITEM_STORE);
        if (first > 0 && first >= count - 3)
          timer.current = setTimeout(() => row.current?.scrollTo({ x: 0 }), REST);
      }}
    >
      {children}
    </ScrollView>
  );
}

interface ProductSuggestViewProps {
  numItem?: number;
  hindShowAll?: boolean;
  callback?: () => void;
}

/** What the store suggests to this user. */
export function ProductSuggestView({ numItem, hindShowAll, callback }: ProductSuggestViewProps) {
  const products = useAppSelector((state) => state.store.productSuggests);
  return (
    <CategoryHorizonHomeView
      title={translate('store.suggested')}
      listProduct={products}
      isGridView
      isSuggest
      numItemDisplay={numItem}
      hindShowAll={hindShowAll}
      callback={callback}
    />
  );
}

const useStyles = makeStyles((palette) => ({
  section: { marginTop: space.l },
  head: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: space.l,
    paddingRight: space.s,
  },
  title: { flex: 1, fontWeight: fontWeight.bold, color: palette.textTitle },
  empty: { padding: space.l, textAlign: 'center', color: palette.textSubTitle },
  grid: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: space.m },
  half: { width: '50%', padding: space.xs },
  row: { paddingHorizontal: space.m },
  slot: { width: WIDTH_ITEM_STORE, padding: space.xs },
}));
