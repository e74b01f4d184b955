import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, Suspense, use } from 'react';
import { Platform } from 'react-native';

const never = new Promise<never>(() => {});

function Held({ isHeld, children }: { isHeld: boolean; children: ReactNode }) {
  if (isHeld) use(never);
  return children;
}

/**
 * Leaves a long list as it is while another screen covers it. In browsers a covered screen has no size: the
 * list would draw all its entries, because none of them seems to take any room.
 */
export function CoveredList({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  return (
    <Suspense fallback={null}>
      <Held isHeld={Platform.OS === 'web' && !isFocused}>{children}</Held>
    </Suspense>
  );
}
