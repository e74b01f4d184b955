import { useIsFocused } from '@react-navigation/native';
import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { type ReactNode, type Ref, type RefObject, Suspense, use, useLayoutEffect } from 'react';
import { Platform, View, type ViewProps } from 'react-native';

const never = new Promise<never>(() => {});

function Held({ isHeld, children }: { isHeld: boolean; children: ReactNode }) {
  if (isHeld) use(never);
  return children;
}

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

/** A list of any length, of which only what is in sight is there. */
export function LongList<Item>(given: LongListProps<Item>) {
  const props = { maintainVisibleContentPosition: stay, ...given };
  const isFocused = useIsFocused();
  if (Platform.OS !== 'web') return <FlashList {...props} />;
  // In browsers a screen that is covered has no size: the list would draw all its entries, because none of them
  // seems to take any room.
  return (
    <Suspense fallback={null}>
      <Held isHeld={!isFocused}>
        <FlashList CellRendererComponent={Cell} {...props} />
      </Held>
    </Suspense>
  );
}
