import { KEY_ORDER_STATUS } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { BarButton } from '../../components/pages/BarButton';

/** Opens the list of orders on top of this screen. */
export function OrdersButton() {
  const { store } = useTheme();
  if (!screens.has(KEY_ORDER_STATUS)) return null;
  return (
    <BarButton
      icon="text-box-outline"
      color={store.colorMain}
      label={translate('store.orders')}
      onPress={() => RootNavigator.navigate(KEY_ORDER_STATUS, { isFetch: false })}
    />
  );
}
