import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { TextViewStore } from '../parts/TextViewStore';
import { amountOf } from '../prices';
import { starsOf } from './stars';

export function StarRow({ rate }: { rate: unknown }) {
  const styles = useStyles();
  const stars = starsOf(rate);
  if (!stars) return null;
  return (
    <TextViewStore
      text={stars}
      size={15}
      aria-label={translate('store.stars', { num: amountOf(rate) })}
      style={styles.stars}
    />
  );
}

const useStyles = makeStyles((palette) => ({ stars: { color: palette.textWarning } }));
