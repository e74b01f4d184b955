import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { TextView } from '../../components/TextView';
import type { Giving } from '../giving';
import type { useShareLogic } from '../useShareLogic';
import { PermissionCards } from './PermissionCards';
import { RecipientForm } from './RecipientForm';

interface GivingFormProps {
  giving: Giving;
  logic: ReturnType<typeof useShareLogic>;
}

/** To whom something is given, and with what rights. */
export function GivingForm({ giving, logic }: GivingFormProps) {
  const styles = useStyles();
  return (
    <View style={styles.form}>
      <RecipientForm of={logic.to} isByPhone={giving.isByPhone} />
      {giving.hasLevels ? (
        <PermissionCards isBasic={logic.isBasic} onChange={logic.setBasic} />
      ) : null}
      {giving.hint ? <TextView text={giving.hint} style={styles.hint} /> : null}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  form: { gap: space.l },
  hint: { fontSize: fontSize.small, lineHeight: 19, color: palette.textSubTitle },
}));
