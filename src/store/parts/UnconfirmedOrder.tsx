import { View } from 'react-native';
import { equalVal } from '../../app/helpers/values';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { Reminder } from '../../components/notices/Reminder';
import { PLACE_ORDER } from '../newOrders';

/** Says that the app doesn't know yet whether the shop has received an order. */
export function UnconfirmedOrder() {
  const styles = useStyles();
  const isUnconfirmed = useAppSelector(
    ({ outbox, store, user }) =>
      // The user is still waiting at the checkout.
      !store.isOrdering &&
      outbox.jobs.some(({ type, userId }) => type === PLACE_ORDER && equalVal(userId, user.id)),
  );
  if (!isUnconfirmed) return null;
  const text = `${translate('store.unconfirmed')}\n${translate('store.unconfirmedHint')}`;
  return (
    <View role="status" style={styles.margin}>
      <Reminder text={text} />
    </View>
  );
}

const useStyles = makeStyles(() => ({
  margin: { marginHorizontal: space.m, marginTop: space.m },
}));
