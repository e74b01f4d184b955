import { isIos } from '../app/helpers/phone';
import { openAddress } from '../app/openAddress';
import { ApiUrlTable, URL_APP_ANDROID, URL_APP_IOS } from '../app/server/urls';

/** The maker's support chat. */
export const openZalo = () => void openAddress(ApiUrlTable.urlZaloSupport());
/** The maker's official account. */
export const openZaloOA = () => void openAddress(ApiUrlTable.urlZaloOA());
/** The app's page in the phone's app store. */
export const openStorePage = () => void openAddress(isIos ? URL_APP_IOS : URL_APP_ANDROID);
