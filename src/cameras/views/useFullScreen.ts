import { type ParamListBase, useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { orientation } from '../../platform/orientation';

/** Holds the phone on its side, without its bars, for as long as `isFull` is true. */
export function useFullScreen(isFull: boolean) {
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
