import { KEY_NAME_LIST_DEVICE_CONFIG } from '../app/constants/routes';
import { flashMessageShowWarning } from '../app/flash';
import { RootNavigator } from '../app/navigation/RootNavigator';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { checkHouseRoleToConfigDevice } from '../device/helpers/setUp';
import { isUserDemo } from '../device/rights';

/** Leads to the set-up of new devices whoever may add them to this house. */
export function openAddDevice() {
  if (isUserDemo(currentUser())) flashMessageShowWarning(translate('user.userDemoCanNotAddDevice'));
  else if (checkHouseRoleToConfigDevice()) RootNavigator.navigate(KEY_NAME_LIST_DEVICE_CONFIG);
}
