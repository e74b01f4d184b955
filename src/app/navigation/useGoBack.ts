import { useNavigation } from '@react-navigation/native';

/** ms for which a person sees the result before the screen goes */
export const GO_BACK = 300;

/** Leaves the screen, unless the person has already done so. */
export function useGoBack() {
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) navigation.goBack();
  };
}
