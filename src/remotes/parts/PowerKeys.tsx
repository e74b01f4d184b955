import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { Touch } from '../../components/Touch';
import { textOn } from '../../components/textOn';
import { LEARN_POWER_OFF, LEARN_POWER_ON } from '../learnedAir';
import type { AcLearnedButton } from '../records';

type Power = typeof LEARN_POWER_ON | typeof LEARN_POWER_OFF;

interface PowerKeysProps {
  data: readonly AcLearnedButton[];
  onPress: (power: Power, button: AcLearnedButton | undefined) => void;
}

/** The keys that switch a learned air-conditioner off and on; pale until they have learned it. */
export function PowerKeys({ data, onPress }: PowerKeysProps) {
  const styles = useStyles();
  const palette = useTheme();
  const key = (power: Power, color: string, name: string) => {
    const button = data.findLast(({ key_learn }) => key_learn === power);
    return (
      <Touch
        aria-label={button ? name : translate('key.empty', { name })}
        onPress={() => onPress(power, button)}
        style={[styles.key, { backgroundColor: color, opacity: button ? 1 : 0.3 }]}
      >
        <IconView icon="power" iconSize={32} iconColor={textOn(color)} iconStyle={styles.icon} />
      </Touch>
    );
  };
  return (
    <View style={styles.row}>
      {key(LEARN_POWER_OFF, palette.red, translate('key.powerOff'))}
      {key(LEARN_POWER_ON, palette.btnGreen, translate('key.powerOn'))}
    </View>
  );
}

const useStyles = makeStyles(() => ({
  row: { flexDirection: 'row', gap: space.xl },
  key: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
  },
  icon: { margin: 0 },
}));
