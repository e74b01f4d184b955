import { useIsFocused } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { View, type ViewStyle } from 'react-native';
import { Boundary } from '../components/pages/Boundary';

const COVERED = { contentVisibility: 'hidden' } as ViewStyle;

/**
 * One screen. Browsers keep covered ones in the page: out of reach of eyes, keyboard and screen readers, but with
 * their size and all that was drawn, so that they stand at once when somebody comes back.
 */
export function Scene({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  return (
    <View style={[{ flex: 1 }, !isFocused && COVERED]}>
      <Boundary>{children}</Boundary>
    </View>
  );
}
