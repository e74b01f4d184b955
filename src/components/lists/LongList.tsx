import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { type Ref, type RefObject, useLayoutEffect } from 'react';
import { Platform, StyleSheet, View, type ViewProps } from 'react-native';

interface CellProps extends ViewProps {
  index: number;
  ref: RefObject<View | null>;
}

/**
 * Entries take each other's place while the list scrolls. Without this, the Tab key and screen readers of
 * browsers would go through them in the order in which they were made.
 */
function Cell({ index, ref, ...props }: CellProps) {
  useLayoutEffect(() => {
    const cell = ref.current as unknown as HTMLElement | null;
    cell?.style.setProperty('reading-order', String(index));
    cell?.parentElement?.style.setProperty('reading-flow', 'source-order');
  }, [index, ref]);
  return <View ref={ref} {...props} />;
}

/**
 * The list does not follow the entries in sight when others come or go above them: screens fill while they load,
 * and the library fails when it looks for an entry that has gone.
 */
const stay = { disabled: true };

export interface LongListProps<Item> extends FlashListProps<Item> {
  ref?: Ref<FlashListRef<Item>>;
}

/**
 * A list of any length, of which only what is in sight is there. Its entries must not change in a transition, which may
 * be broken off: the library takes note of them while it draws.
 */
export function LongList<Item>(given: LongListProps<Item>) {
  const props = { maintainVisibleContentPosition: stay, ...given };
  // What stands in place of the entries has all of the height, and so its middle.
  if (!given.data?.length)
    props.contentContainerStyle = StyleSheet.compose(given.contentContainerStyle, styles.empty);
  const Cells = Platform.OS === 'web' ? Cell : undefined;
  return <FlashList CellRendererComponent={Cells} {...props} />;
}

const styles = StyleSheet.create({ empty: { flexGrow: 1 } });
