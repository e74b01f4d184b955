import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';

/** One icon per step: prepare the device, choose the network, send the settings, name the device */
const icons = ['power-plug-outline', 'wifi', 'cog-outline', 'pencil-outline'];

/** `step`: 1 to 4 */
export function ConfigStepView({ step }: { step: number }) {
  const palette = useTheme();
  const styles = useStyles();
  return (
    <View
      accessible
      role="progressbar"
      aria-label={translate('config.step', { step, count: icons.length })}
      aria-valuemin={1}
      aria-valuemax={icons.length}
      aria-valuenow={step}
      style={styles.row}
    >
      {icons.map((icon, index) => {
        const isReached = step > index;
        return (
          <View key={icon} style={styles.part}>
            {index > 0 ? <View style={[styles.line, isReached && styles.reached]} /> : null}
            <View style={[styles.mark, isReached && styles.reached]}>
              <IconView
                icon={icon}
                iconSize={20}
                iconColor={isReached ? palette.onMain : palette.iconDeviceOff}
              />
            </View>
          </View>
        );
      })}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  row: { flexDirection: 'row', justifyContent: 'center' },
  part: { flexDirection: 'row', alignItems: 'center' },
  line: { width: 24, height: 2, backgroundColor: palette.configStepNoActive },
  mark: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: space.xs,
    borderRadius: radius.round,
    backgroundColor: palette.bgCategory,
  },
  reached: { backgroundColor: palette.configStepActive },
}));
