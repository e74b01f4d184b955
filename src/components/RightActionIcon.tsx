import { isIpadOrTablet } from '../app/helpers/phone';
import { IconView } from './IconView';
import { scaled } from './scale';

interface RightActionIconProps {
  icon?: string;
  color?: string;
}

/** The icon at the end of a list row. */
export const RightActionIcon = ({ icon, color }: RightActionIconProps) => (
  <IconView
    icon={icon || 'menu-right'}
    iconColor={color ?? '#90808080'}
    iconSize={isIpadOrTablet() ? 23 : scaled(20)}
  />
);
