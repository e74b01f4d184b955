import { View } from 'react-native';
import { KEY_STORE_CATEGORY_SCREEN } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { fontWeight, space, TOUCH } from '../../app/theme/tokens';
import { TextButton } from '../../components/buttons/TextButton';
import { FetchedView } from '../../components/fetched/FetchedView';
import { useLoaded } from '../../components/fetched/useFetched';
import { ItemProductNew } from '../parts/ItemProductNew';
import { COLUMNS } from '../parts/ProductGrid';
import { SlidingRow } from '../parts/SlidingRow';
import { TextViewStore } from '../parts/TextViewStore';
import type { StoreProduct } from '../records';
import { getDataHomeStore } from '../requests';

/** Somewhat more than two cards show, so that one sees that there are more. */
const WIDTH_ITEM_STORE = Math.min(WIDTH_SCREEN, 600) / 2.3;

interface CategoryHorizonHomeViewProps {
  title: string;
  /** of the section; none for what the store suggests */
  id?: Id;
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
  const { title, id, listProduct, isGridView, numItemDisplay, isSuggest, hindShowAll } = props;
  const styles = useStyles();
  const shown = numItemDisplay ? listProduct.slice(0, numItemDisplay) : listProduct;
  const cards = shown.map((product, index) => (
    <View key={String(product.id)} style={isGridView ? styles.cell : styles.slot}>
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
            textStyle={styles.all}
            onPress={() => RootNavigator.navigate(KEY_STORE_CATEGORY_SCREEN, { title, id })}
          />
        )}
      </View>
      {shown.length === 0 ? (
        <TextViewStore text={translate('store.empty')} style={styles.empty} />
      ) : isGridView ? (
        <View style={styles.grid}>{cards}</View>
      ) : (
        <SlidingRow slot={WIDTH_ITEM_STORE} count={listProduct.length}>
          {cards}
        </SlidingRow>
      )}
    </View>
  );
}

interface ProductSuggestViewProps {
  numItem?: number;
  hindShowAll?: boolean;
  callback?: () => void;
}

/** It comes with the front page, which brings itself up to date. */
async function loadSuggested() {
  if (!appStore.getState().store.productSuggests) await getDataHomeStore();
}

/** What the store suggests to this user. */
export function ProductSuggestView({ numItem, hindShowAll, callback }: ProductSuggestViewProps) {
  const suggested = useLoaded((state) => state.store.productSuggests, loadSuggested);
  return (
    <FetchedView isPart of={suggested}>
      {(products) => (
        <CategoryHorizonHomeView
          title={translate('store.suggested')}
          listProduct={products}
          isGridView
          isSuggest
          numItemDisplay={numItem}
          hindShowAll={hindShowAll}
          callback={callback}
        />
      )}
    </FetchedView>
  );
}

const useStyles = makeStyles((palette) => ({
  section: { marginTop: space.l },
  head: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    // What leads on stands by the title: in the corner on the right floats a button.
    gap: space.l,
    paddingHorizontal: space.l,
  },
  title: { flexShrink: 1, fontWeight: fontWeight.bold, color: palette.textTitle },
  all: { color: palette.store.colorMain },
  empty: { padding: space.l, textAlign: 'center', color: palette.textSubTitle },
  grid: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: space.m },
  cell: { width: `${100 / COLUMNS}%`, padding: space.xs },
  slot: { width: WIDTH_ITEM_STORE, padding: space.xs },
}));
