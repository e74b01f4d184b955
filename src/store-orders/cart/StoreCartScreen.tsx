import { useEffect, useMemo } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KEY_PAY_STORE } from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { formatMoney } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { Message } from '../../components/Message';
import { TextView } from '../../components/TextView';
import { ProductSuggestView } from '../../store/home/ProductSections';
import { StoreFrame } from '../../store/parts/StoreAppBar';
import { amountOf, isOfMaker, mergerProductInCartByShop, sumOf } from '../../store/prices';
import { loadMissing } from '../../store/requests';
import { setListProductCodeDiscount, setSumCheckVoucher, setVoucher } from '../../store/slices';
import { ItemCartProductView } from './ItemCartProductView';
import { emptyCart } from './picture';

/** What the user wants to buy, by shop, and what the chosen part of it costs. */
export function StoreCartScreen() {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const insets = useSafeAreaInsets();
  const cart = useAppSelector((state) => state.store.cart);
  const coins = useAppSelector((state) => amountOf(state.store.coin.coin_balance));
  const groups = useMemo(() => mergerProductInCartByShop(cart, coins, []), [cart, coins]);
  const chosen = cart.filter(({ isSelect }) => isSelect);
  const ofMaker = sumOf(chosen.filter(({ agency }) => isOfMaker(agency)));

  useEffect(() => {
    loadMissing();
    return () => void dispatch(setVoucher(null));
  }, [dispatch]);
  // Vouchers ask for a least sum.
  useEffect(() => void dispatch(setSumCheckVoucher(ofMaker)), [dispatch, ofMaker]);

  const order = () => {
    if (!chosen.length) return flashMessageShowWarning(translate('cart.noneChosen'));
    dispatch(setListProductCodeDiscount(cart.map(({ codeSelect }) => codeSelect.code)));
    RootNavigator.navigate(KEY_PAY_STORE);
  };

  return (
    <StoreFrame title={translate('store.cart')}>
      <ScrollView contentContainerStyle={styles.page}>
        {groups.length ? (
          groups.map(({ agency, carts }) => (
            <View key={String(agency.id)} style={styles.shop}>
              <TextView role="heading" text={agency.name} style={styles.name} />
              {carts.map((line) => (
                <ItemCartProductView key={line.codeSelect.code} itemCart={line} />
              ))}
            </View>
          ))
        ) : (
          <Message picture={emptyCart} text={translate('cart.empty')} />
        )}
        <ProductSuggestView />
      </ScrollView>
      {cart.length ? (
        <View style={[styles.bar, { paddingBottom: insets.bottom + space.m }]}>
          <View style={styles.sum}>
            <TextView text={translate('cart.total')} style={styles.label} />
            <TextView
              text={`${formatMoney(Math.max(0, sumOf(chosen) - coins))}đ`}
              style={styles.total}
            />
          </View>
          {screens.has(KEY_PAY_STORE) ? (
            <AppButton text={translate('cart.order', { num: chosen.length })} onPress={order} />
          ) : null}
        </View>
      ) : null}
    </StoreFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { paddingVertical: space.m },
  shop: {
    marginHorizontal: space.m,
    marginBottom: space.m,
    paddingVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.store.bgColorItemProduct,
  },
  name: {
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    fontSize: fontSize.body,
    fontWeight: fontWeight.bold,
    color: palette.textTitle,
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingTop: space.m,
    paddingHorizontal: space.l,
    borderTopWidth: 1,
    borderTopColor: palette.border,
    backgroundColor: palette.store.bgDetailProduct,
  },
  sum: { flex: 1 },
  label: { fontSize: fontSize.small, color: palette.textSubTitle },
  total: {
    fontSize: fontSize.title,
    fontWeight: fontWeight.heavy,
    color: palette.store.priceMain,
  },
}));
