import { View } from 'react-native';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { textOn } from '../../components/textOn';

interface FanKeyProps {
  label: string;
  /** what stands on it: an icon, or the number of a level */
  icon?: string;
  number?: number;
  isOn: boolean;
  /** lit in red */
  isOff?: boolean;
  onPress: () => void;
}

/** A key of a fan. It is lit while the fan does what stands on it. */
export function FanKey({ label, icon, number, isOn, isOff, onPress }: FanKeyProps) {
  const styles = useStyles();
  const palette = useTheme();
  const lit = isOff ? palette.red : palette.main;
  const color = isOn ? textOn(lit) : palette.icon;
  return (
    <Touch aria-label={label} aria-pressed={isOn} onPress={onPress} style={styles.key}>
      <View style={[styles.disc, isOn && { backgroundColor: lit }]}>
        {icon ? (
          <IconView icon={icon} iconSize={28} iconColor={color} iconStyle={styles.icon} />
        ) : (
          <TextView text={String(number)} style={[styles.number, { color }]} />
        )}
      </View>
      <TextView text={label} numberOfLines={2} style={styles.label} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  key: { alignItems: 'center', gap: space.xs, width: 76 },
  disc: {
    width: 60,
    height: 60,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.item,
  },
  icon: { margin: 0 },
  number: { fontSize: fontSize.title, fontWeight: fontWeight.bold },
  label: { fontSize: fontSize.caption, textAlign: 'center', color: palette.textSubTitle },
}));
