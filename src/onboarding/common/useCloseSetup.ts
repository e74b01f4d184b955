import { useNavigation } from '@react-navigation/native';
import { KEY_NAME_LIST_DEVICE_CONFIG } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';

/** Returns a function that closes the setup, including the list of new devices and other setup methods below it. */
export function useCloseSetup() {
  const navigation = useNavigation();
  return () => {
    if (!navigation.isFocused()) return;
    const routes = RootNavigator.navRef()?.getRootState()?.routes ?? [];
    const list = routes.findIndex(({ name }) => name === KEY_NAME_LIST_DEVICE_CONFIG);
    RootNavigator.pop(list < 0 ? 1 : routes.length - list);
  };
}
