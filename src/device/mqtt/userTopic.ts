import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { checkSession } from '../../app/lifecycle';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { setNotificationModalRemoveDevice } from '../../app/slices/setting';
import type { Thunk } from '../../app/store';
import { translate } from '../../app/texts/translate';
import type { Frame } from '../family';
import { getDeviceById } from '../lookup';

/** The words of the topic on which the server speaks to a user. */
export class UserCmd {
  static KEY = 'user';
  static KEY_USER_UID = 'u';
  static KEY_USER_ACTION = 'action';
  static KEY_TOKEN = 'token';
  /** the account was signed in somewhere */
  static CODE_AUTHEN = 1;
  /** a device is no longer shared with the user */
  static CODE_REMOVE_DEVICE = 2;
}

/** ms, so that the home tab is there before the user is gone */
const AFTER_NAVIGATION = 500;

const signedOutWith = (logout: boolean) => ({ type: 'INIT_USER', dataUser: { logout } });

export const handlerResponseUser =
  (frame: Frame): Thunk =>
  (dispatch, getState) => {
    if (frame[UserCmd.KEY] === UserCmd.CODE_AUTHEN) {
      const { token_id } = getState().user;
      if (!token_id) dispatch(signedOutWith(false));
      else if (!equalVal(token_id, frame[UserCmd.KEY_TOKEN])) {
        // All apps share the broker's login, so anybody could have said this: the server decides.
        checkSession(() => {
          if (getState().user.token_id !== token_id) return;
          flashMessageShowWarning(translate('loginAnother'));
          RootNavigator.popToHome();
          setTimeout(() => dispatch(signedOutWith(true)), AFTER_NAVIGATION);
        });
      }
    }
    if (frame[UserCmd.KEY] === UserCmd.CODE_REMOVE_DEVICE) {
      const device = getDeviceById(frame.idDevice as Id);
      if (!device) return;
      const title = translate('deviceRemovedShare', { nameDevice: device.name });
      dispatch(setNotificationModalRemoveDevice({ title, device }));
    }
  };
