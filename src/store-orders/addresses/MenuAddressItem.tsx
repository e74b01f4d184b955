import { MenuItem, type MenuItemProps } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';

/** A row of an address, which is chosen from a list. */
export const MenuAddressItem = (props: MenuItemProps) => (
  <MenuItem right={<RightActionIcon />} style={{ minHeight: 56 }} {...props} />
);
