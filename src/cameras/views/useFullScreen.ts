import { type ParamListBase, useNavigation, usePreventRemove } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { orientation } from '../../platform/orientation';

/**
 * Holds the phone on its side, without its bars, for as long as `isFull` is true. With `onLeave` the phone's own back
 * leaves only that, not the screen.
 */
export function useFullScreen(isFull: boolean, onLeave?: () => void) {
  usePreventRemove(isFull && !!onLeave, () => onLeave?.());
  const navigation = useNavigation<NativeStackNavigationProp<ParamListBase>>();
  useEffect(() => {
    if (!isFull) return;
    const hideBars = (isHidden: boolean) =>
      navigation.setOptions({ statusBarHidden: isHidden, navigationBarHidden: isHidden });
    hideBars(true);
    // A phone that cannot be held is turned by its owner.
    orientation.lockLandscape().catch(() => {});
    return () => {
      hideBars(false);
      orientation.lockPortrait().catch(() => {});
    };
  }, [isFull, navigation]);
}
