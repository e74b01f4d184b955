import { NavigationContext } from '@react-navigation/native';
import { useContext } from 'react';
import { RootNavigator } from './RootNavigator';

/** ms for which a person sees the result before the screen goes */
export const GO_BACK = 300;

/**
 * Leaves the screen, unless the person has already done so: the second tap of a double tap, or a late answer, would
 * leave the one below as well.
 */
export function useGoBack(leave = RootNavigator.goBack) {
  // None around what lies above all pages.
  const page = useContext(NavigationContext);
  return () => {
    if (page?.isFocused() ?? true) leave();
  };
}
