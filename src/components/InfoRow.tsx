import { type TextKey, translate } from '../app/texts/translate';
import { MenuItem, type MenuItemProps } from './MenuItem';
import { RightActionIcon } from './RightActionIcon';

interface InfoRowProps extends Omit<MenuItemProps, 'text'> {
  title: TextKey;
}

/** A row of a device's page. One that leads somewhere ends in a chevron. */
export const InfoRow = ({ title, ...props }: InfoRowProps) => (
  <MenuItem
    text={translate(title)}
    right={props.onPress ? <RightActionIcon /> : undefined}
    {...props}
  />
);
