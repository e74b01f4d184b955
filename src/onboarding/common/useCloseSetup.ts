import { KEY_NAME_LIST_DEVICE_CONFIG } from '../../app/constants/routes';
import { useGoBack } from '../../app/navigation/useGoBack';
import { useScreensAbove } from '../../app/navigation/useScreensAbove';

/** Returns a function that closes the setup, including the list of new devices and other setup methods below it. */
export function useCloseSetup() {
  const aboveList = useScreensAbove(({ name }) => name === KEY_NAME_LIST_DEVICE_CONFIG) ?? 0;
  return useGoBack(aboveList + 1);
}
