import { useNavigation } from '@react-navigation/native';
import { RootNavigator } from '../../app/navigation/RootNavigator';

/** Closes this screen and those that led to it, unless the person has already left. */
export function useClose(screens: number) {
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) RootNavigator.pop(screens);
  };
}
