import { memo } from 'react';
import { makeStyles, useTheme } from '../app/theme/theme';
import { space } from '../app/theme/tokens';
import { IconView, type IconViewProps } from './IconView';
import { Touch, type TouchProps } from './Touch';

interface FloatActionButtonImageProps extends Omit<TouchProps, 'children'> {
  /** in place of the plus sign */
  image?: IconViewProps['image'];
}

/** The button that floats over the lower right corner of a list and adds something to it. */
export const FloatActionButtonImage = memo(function FloatActionButtonImage({
  image,
  style,
  ...props
}: FloatActionButtonImageProps) {
  const palette = useTheme();
  const styles = useStyles();
  return (
    <Touch {...props} style={[styles.button, style]}>
      <IconView
        icon={image ? undefined : 'plus'}
        image={image}
        iconSize={28}
        iconColor={palette.onMain}
        iconStyle={styles.icon}
      />
    </Touch>
  );
});

const useStyles = makeStyles((palette) => ({
  button: {
    position: 'absolute',
    right: space.l,
    bottom: space.l,
    minWidth: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 28,
    backgroundColor: palette.main,
    boxShadow: '0px 4px 12px rgba(14, 31, 22, 0.25)',
  },
  icon: { margin: 0 },
}));
