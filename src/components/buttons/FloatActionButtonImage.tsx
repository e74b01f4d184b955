import { memo } from 'react';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { IconView, type IconViewProps } from '../IconView';
import { ImageRegistry } from '../pictures/ImageRegistry';
import { Touch, type TouchProps } from '../Touch';

interface FloatActionButtonImageProps extends Omit<TouchProps, 'children'> {
  /** A plus sign by default */
  image?: IconViewProps['image'];
}

/** Button that floats over the lower right corner of a list, and adds an entry. Needs an `aria-label`. */
export const FloatActionButtonImage = memo(function FloatActionButtonImage({
  image = ImageRegistry.floatAdd,
  style,
  ...props
}: FloatActionButtonImageProps) {
  const { onMain } = useTheme();
  return (
    <Touch {...props} style={[useStyles().button, style]}>
      <IconView image={image} iconSize={28} iconColor={onMain} />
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
}));
