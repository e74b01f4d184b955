import { View, type ViewProps } from 'react-native';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space, TOUCH } from '../../app/theme/tokens';
import { LoadingViewSmall } from '../fetched/LoadingViewSmall';
import { IconView } from '../IconView';
import { TextView } from '../TextView';
import { Touch } from '../Touch';

/** What leads from the screen of a device to everything that belongs to it. */
export const RoundWays = (props: ViewProps) => <View {...props} style={useStyles().ways} />;

interface RoundWayProps {
  icon: string;
  /** one word below it */
  caption: string;
  /** what it does now, where the word leaves that open */
  label?: string;
  color?: string;
  /** for what is on or off: whether it is on */
  isOn?: boolean;
  /** something is on, or wants to be tried */
  ring?: string;
  /** A press that is under way can be taken back. */
  isBusy?: boolean;
  /** This person may not; a press says so. */
  isQuiet?: boolean;
  onPress?: () => void;
}

/** A round button with its name. */
export function RoundWay(props: RoundWayProps) {
  const { icon, caption, label = caption, isOn, isBusy, isQuiet, onPress } = props;
  const palette = useTheme();
  const { color = isOn ? palette.main : palette.icon, ring = isOn && palette.main } = props;
  const styles = useStyles();
  return (
    <Touch
      role={isOn === undefined ? 'button' : 'switch'}
      aria-checked={isOn}
      aria-label={label}
      aria-busy={isBusy}
      onPress={onPress}
      style={styles.way}
    >
      <View
        style={[
          styles.disc,
          isQuiet && styles.quiet,
          ring ? { borderWidth: 1.5, borderColor: ring } : null,
        ]}
      >
        {isBusy ? (
          <LoadingViewSmall />
        ) : (
          <IconView icon={icon} iconSize={22} iconColor={color} iconStyle={styles.icon} />
        )}
      </View>
      <TextView text={caption} numberOfLines={1} style={styles.caption} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  ways: { flexDirection: 'row', justifyContent: 'center', gap: space.s },
  way: { width: 76, alignItems: 'center', gap: space.xs },
  disc: {
    width: TOUCH + 4,
    height: TOUCH + 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.item,
  },
  quiet: { opacity: 0.5 },
  icon: { margin: 0 },
  caption: { textAlign: 'center', fontSize: fontSize.small, color: palette.textSubTitle },
}));
