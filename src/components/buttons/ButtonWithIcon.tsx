import type { StyleProp, ViewStyle } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { IconView, type IconViewProps } from '../IconView';
import { Touch, type TouchProps } from '../Touch';

type ButtonWithIconProps = Omit<TouchProps, 'children' | 'style'> &
  IconViewProps & { buttonStyle?: StyleProp<ViewStyle> };

/** A raised button that shows an icon; give it an `aria-label`. */
export function ButtonWithIcon({ buttonStyle, ...props }: ButtonWithIconProps) {
  return (
    <Touch {...props} style={[useStyles().button, buttonStyle]}>
      <IconView {...props} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    padding: 4,
    borderRadius: 10,
    backgroundColor: palette.item,
    boxShadow: '0px 0px 5px rgba(0, 0, 0, 0.1)',
  },
}));
