import { StyleSheet } from 'react-native';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';

/** the hearts of what the person likes */
export const LIKED = '#FF5A6E';
/** the ground of what stands on a video, whatever that shows */
export const OVER_VIDEO = 'rgba(0, 0, 0, 0.55)';

interface ReelButtonProps {
  icon: string;
  label: string;
  color?: string;
  /** how many have done it */
  count?: string;
  onPress: () => void;
}

/** A button beside a video. */
export const ReelButton = ({ icon, label, color, count, onPress }: ReelButtonProps) => (
  <Touch
    aria-label={count === undefined ? label : `${label}, ${count}`}
    style={styles.button}
    onPress={onPress}
  >
    <IconView icon={icon} iconSize={28} iconColor={color ?? '#FFFFFF'} iconStyle={styles.icon} />
    {count === undefined ? null : <TextView aria-hidden text={count} style={styles.count} />}
  </Touch>
);

const styles = StyleSheet.create({
  button: {
    minWidth: TOUCH + space.xs,
    minHeight: TOUCH + space.xs,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: space.xs,
    borderRadius: radius.xl,
    backgroundColor: OVER_VIDEO,
  },
  icon: { margin: 0 },
  count: { fontSize: fontSize.caption, fontWeight: fontWeight.bold, color: '#FFFFFF' },
});
