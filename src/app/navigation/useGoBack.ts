import { NavigationContext, useNavigation } from '@react-navigation/native';
import { useContext } from 'react';
import { RootNavigator } from './RootNavigator';

/** ms for which a person sees the result before the screen goes */
export const GO_BACK = 300;

/**
 * What the back button of a page does. Of a double tap the second one finds the page left already, and would leave
 * the one below as well.
 */
export function useBackButton(leave = RootNavigator.goBack) {
  // None around what lies above all pages.
  const page = useContext(NavigationContext);
  return () => {
    if (page?.isFocused() ?? true) leave();
  };
}

/** Leaves the screen, unless the person has already done so. */
export function useGoBack() {
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) navigation.goBack();
  };
}
