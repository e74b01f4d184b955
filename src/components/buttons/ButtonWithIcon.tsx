import type { StyleProp, ViewStyle } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { IconView, type IconViewProps } from '../IconView';
import { Touch, type TouchProps } from '../Touch';

interface ButtonWithIconProps extends Omit<TouchProps, 'children' | 'style'>, IconViewProps {
  buttonStyle?: StyleProp<ViewStyle>;
}

/** Raised button that shows an icon. Needs an `aria-label`. */
export const ButtonWithIcon = ({ buttonStyle, ...props }: ButtonWithIconProps) => (
  <Touch {...props} style={[useStyles().button, buttonStyle]}>
    <IconView {...props} />
  </Touch>
);

const useStyles = makeStyles((palette) => ({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.xs,
    borderRadius: radius.m,
    backgroundColor: palette.item,
    boxShadow: '0px 0px 5px rgba(0, 0, 0, 0.1)',
  },
}));
