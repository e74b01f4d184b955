import type { ReactNode } from 'react';
import type { IconViewProps } from '../IconView';

export interface MenuEntry
  extends Pick<
    IconViewProps,
    'icon' | 'ionIcon' | 'image' | 'svgComponent' | 'iconColor' | 'isShowImageColor'
  > {
  /** in place of an icon */
  left?: ReactNode;
  title?: string;
  subtitle?: string;
  colorTitle?: string;
  /** at the end of the row */
  right?: ReactNode;
  /** of entries that exclude each other: the one in force has a check mark at its end */
  isCurrent?: boolean;
  onPress?: () => void;
  /** entries that have one stand above the others, one card a number */
  separateCardIndex?: number;
}

/** An entry and its place in the caller's list. */
export type PlacedEntry<T extends MenuEntry> = T & { originalIndex: number };

export const placed = <T extends MenuEntry>(items: readonly T[]): PlacedEntry<T>[] =>
  items.map((item, originalIndex) => ({ ...item, originalIndex }));

/** The separate cards in the order of their numbers, and the entries of the main card. */
export function menuCards<T extends MenuEntry>(entries: readonly PlacedEntry<T>[]) {
  const separate = new Map<number, PlacedEntry<T>[]>();
  const main: PlacedEntry<T>[] = [];
  for (const entry of entries) {
    const card = entry.separateCardIndex;
    if (card === undefined || card === null) main.push(entry);
    else separate.set(card, [...(separate.get(card) ?? []), entry]);
  }
  const cards = [...separate].sort(([a], [b]) => Number(a) - Number(b) || 0);
  return { separate: cards.map(([, rows]) => rows), main };
}
