import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useContext, useDeferredValue } from 'react';
import { View, type ViewStyle } from 'react-native';
import { ThemedLater } from '../app/theme/theme';
import { Boundary } from '../components/pages/Boundary';
import { Covered } from '../components/pages/covered';

const COVERED = { visibility: 'hidden' } as ViewStyle;

export interface SceneProps {
  /** The first page is drawn whole at once. Later ones answer the tap that opens them with their ground. */
  isFirst: boolean;
  children: ReactNode;
}

/**
 * One screen. What stands on the ground of a later one is drawn in small pieces, between which the app hears the next
 * tap. Browsers keep covered screens in the page: out of reach of eyes, keyboard and screen readers, but with their
 * size and all that was drawn, so that they stand at once when somebody comes back.
 */
export function Scene({ isFirst, children }: SceneProps) {
  const isFocused = useIsFocused();
  const isPlaceCovered = useContext(Covered);
  const isCovered = isPlaceCovered || !isFocused;
  const isDrawn = useDeferredValue(true, isFirst);
  return (
    <View style={[{ flex: 1 }, !isFocused && COVERED]}>
      <Covered value={isCovered}>
        <ThemedLater isCovered={isCovered}>
          <Boundary>{isDrawn ? children : null}</Boundary>
        </ThemedLater>
      </Covered>
    </View>
  );
}
