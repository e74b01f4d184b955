import type { ComponentType } from 'react';
import { KEY_ADMIN, KEY_DISPLAY } from '../menuKeys';
import { DisplayMenu } from './DisplayMenu';
import { StaffMenu } from './StaffMenu';

const groups: Record<string, ComponentType> = {
  [KEY_DISPLAY]: DisplayMenu,
  [KEY_ADMIN]: StaffMenu,
};

export function SettingMenuComponent({ menuType }: { menuType: string }) {
  const Group = groups[menuType];
  return Group ? <Group /> : null;
}
