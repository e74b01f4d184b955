import type { ReactNode } from 'react';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { useTheme } from '../../app/theme/theme';
import { MenuItem } from '../MenuItem';
import { moderated, scaled } from '../scale';
import type { MenuEntry } from './menuCards';
import { rowHeight, sheetColors } from './SheetParts';

interface MenuRowProps {
  entry: MenuEntry;
  right?: ReactNode;
  isCurrent?: boolean;
  onPress: () => void;
}

/** One entry of a menu sheet. */
export function MenuRow({ entry, right = entry.right, isCurrent, onPress }: MenuRowProps) {
  const palette = useTheme();
  return (
    <MenuItem
      icon={entry.icon}
      ionIcon={entry.ionIcon}
      image={entry.image}
      svgComponent={entry.svgComponent}
      iconColor={entry.iconColor}
      isShowImageColor={entry.isShowImageColor}
      iconSize={scaled(isIpadOrTablet() ? 14 : 20)}
      text={entry.title}
      sub={entry.subtitle}
      right={right}
      aria-checked={isCurrent}
      onPress={onPress}
      style={{ minHeight: rowHeight() }}
      styleTextContent={{
        fontSize: moderated(13),
        color: entry.colorTitle ?? sheetColors(palette).text,
      }}
      styleSubContent={{ fontSize: moderated(12) }}
    />
  );
}
