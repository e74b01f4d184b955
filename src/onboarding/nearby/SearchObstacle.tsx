import { isIos } from '../../app/helpers/phone';
import { stepAfter } from '../../app/nextStep';
import { openSettingBleMyApp } from '../../app/permissions';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { TextButton } from '../../components/buttons/TextButton';
import { TextView } from '../../components/TextView';

/** Why the phone cannot look around, and where to change that. */
export function SearchObstacle({ obstacle }: { obstacle: TextKey }) {
  const styles = useStyles();
  const said = translate(obstacle);
  // On iOS the app may lack the right to see that Bluetooth is on.
  const step = isIos
    ? { text: translate('permission.openSetting'), onPress: openSettingBleMyApp }
    : stepAfter(said);
  return (
    <>
      <TextView text={said} style={styles.hint} />
      {step ? <TextButton {...step} style={styles.step} textStyle={styles.link} /> : null}
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  hint: {
    marginHorizontal: space.s,
    marginBottom: space.m,
    fontSize: fontSize.small,
    lineHeight: 20,
    color: palette.textSubTitle,
  },
  step: { marginHorizontal: space.s },
  link: { color: palette.main },
}));
