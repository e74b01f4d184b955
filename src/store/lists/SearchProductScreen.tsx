import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { usePagedList } from '../../components/fetched/usePagedList';
import { SearchBox } from '../../components/fields/SearchBox';
import { getAppBarPaddingTop } from '../../components/pages/AppBar';
import { BarButton } from '../../components/pages/BarButton';
import { ScreenEnd } from '../../components/pages/WindowRoom';
import { CartIconView } from '../parts/CartIconView';
import { OrdersButton } from '../parts/OrdersButton';
import { ProductGrid } from '../parts/ProductGrid';
import type { StoreProduct } from '../records';
import { searchProduct } from '../requests';

const PAGE = 10;
/** ms without a further letter */
const SETTLED = 700;

/** Finds products by their names, while the person types. */
export function SearchProductScreen() {
  const styles = useStyles();
  const paddingTop = getAppBarPaddingTop();
  const [query, setQuery] = useState('');
  /** what the list answers */
  const [asked, setAsked] = useState('');
  const list = usePagedList<StoreProduct>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const search = (text: string) => {
    clearTimeout(timer.current);
    if (!text || text === asked) return;
    setAsked(text);
    list.start((page) => searchProduct(text, PAGE, page, currentUser()?.id ?? ''));
  };
  const type = (text: string) => {
    setQuery(text);
    clearTimeout(timer.current);
    if (text.trim()) timer.current = setTimeout(() => search(text.trim()), SETTLED);
  };

  return (
    <ScreenEnd style={styles.screen}>
      <View style={[styles.header, { paddingTop: paddingTop + space.s }]}>
        <BarButton
          icon="chevron-left"
          iconSize={30}
          label={translate('back')}
          onPress={RootNavigator.goBack}
        />
        <SearchBox
          autoFocus
          autoCapitalize="none"
          placeholder={translate('store.search')}
          value={query}
          onChangeText={type}
          onSubmitEditing={() => search(query.trim())}
          style={styles.field}
        />
        <CartIconView />
        <OrdersButton />
      </View>
      <ProductGrid
        // A new search begins at its top.
        key={asked}
        products={list.items}
        of={asked ? list.of : undefined}
        isReadingOn={list.isReadingOn}
        emptyText={
          asked ? translate('store.notFound', { text: asked }) : translate('store.searchHint')
        }
        isCheckVoucher
        onEnd={list.more}
      />
    </ScreenEnd>
  );
}

const useStyles = makeStyles(({ store }) => ({
  screen: { flex: 1, backgroundColor: store.backgroundColor },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.s,
    paddingBottom: space.s,
    backgroundColor: store.bgDetailProduct,
  },
  field: { flex: 1 },
}));
