import { View } from 'react-native';
import { KEY_CART_SCREEN } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius } from '../../app/theme/tokens';
import { BarButton } from '../../components/pages/BarButton';
import { TextView } from '../../components/TextView';

/** Button that opens the cart and shows how many products are in it. `onLeave` is called before the cart opens. */
export function CartIconView({ onLeave }: { onLeave?: () => void }) {
  const styles = useStyles();
  const { store } = useTheme();
  const count = useAppSelector((state) => state.store.cart?.length);
  return (
    <View>
      <BarButton
        icon="cart-outline"
        color={store.colorMain}
        label={
          count === undefined ? translate('store.cart') : `${translate('store.cart')}, ${count}`
        }
        onPress={() => {
          onLeave?.();
          RootNavigator.navigate(KEY_CART_SCREEN);
        }}
      />
      {count === undefined ? null : (
        <View aria-hidden style={styles.badge}>
          <TextView text={String(count)} style={styles.count} />
        </View>
      )}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  badge: {
    position: 'absolute',
    top: 2,
    right: 0,
    minWidth: 18,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.btnRed,
    pointerEvents: 'none',
  },
  count: { fontSize: fontSize.badge, fontWeight: fontWeight.bold, color: palette.white },
}));
