import type { ComponentType } from 'react';
import { KEY_ADMIN, KEY_DISPLAY, KEY_MANAGER, KEY_SEARCH } from '../menuKeys';
import { DisplayMenu, useCameraTabEntry } from './DisplayMenu';
import { managerEntries, searchEntries } from './entries';
import { MenuCard } from './MenuCard';
import { StaffMenu } from './StaffMenu';

const ManagerMenu = () => <MenuCard entries={[...managerEntries(), ...useCameraTabEntry()]} />;
const SearchMenu = () => <MenuCard entries={searchEntries()} />;

const groups: Record<string, ComponentType> = {
  [KEY_MANAGER]: ManagerMenu,
  [KEY_DISPLAY]: DisplayMenu,
  [KEY_SEARCH]: SearchMenu,
  [KEY_ADMIN]: StaffMenu,
};

/** One group of the menu, by its key. */
export function SettingMenuComponent({ menuType }: { menuType: string }) {
  const Group = groups[menuType];
  return Group ? <Group /> : null;
}
