import { OTP_METHOD_EMAIL } from '../app/constants/codes';
import { checkValidateEmail } from '../app/helpers/values';
import type { UserRecord } from '../app/records';
import { md5Hex } from '../app/secure';
import { Unheard } from '../app/server/exchange';
import { checkPassword } from '../app/server/meta';
import { done, once } from '../app/server/once';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable, isAppPro } from '../app/server/urls';
import { settings } from '../app/settings';
import type { PickedFile } from '../platform/uploads/types';

// What the server is asked about accounts. Passwords leave the phone only as their MD5 digest.

const { authPost, post, get, getP } = RequestClient;

const identityFields = (identifier: string): Params =>
  checkValidateEmail(identifier) ? { email: identifier } : { phone: identifier };

export const login = (identifier: string, password: string, lang: string, isPhone: boolean) =>
  authPost<UserRecord>(ApiUrlTable.urlLogin(), {
    password: md5Hex(password),
    app_name: settings.appName,
    lang,
    is_pro_app: isAppPro() ? 1 : 0,
    ...(isPhone ? { phone: identifier } : { email: identifier }),
  });

export const register = (
  identifier: string,
  password: string,
  name: string,
  sex: string,
  birth_day: string,
) =>
  authPost<UserRecord>(ApiUrlTable.urlRegister(), {
    password: md5Hex(password),
    name,
    sex,
    birth_day,
    // The lock cloud then knows the user by his id alone.
    user_extra: JSON.stringify({ isSupportAccountByUserIdForTTlock: true }),
    ...identityFields(identifier),
  });

export const updateProfile = (fields: Params, token_id: string) =>
  post(ApiUrlTable.urlUpdateProfile(), { ...fields, token_id });

/** Notes that the user has an account at the camera vendor's cloud. */
export const updateHasRegisterAccountVizo = (token_id: string) =>
  post(ApiUrlTable.urlUpdateProfile(), { isHasCamera2v: '1', token_id });

/** Stores one picture; the reply's data is its address. */
export const uploadImage = (uploaded_file: PickedFile, token_id: string) =>
  post<string>(ApiUrlTable.urlUploadImage(), { uploaded_file, token_id });

/** Sets a new password. When the answer is lost, the server knows whether it is the right one by now. */
export const changePassword = async (
  token_id: string,
  oldPassword: string,
  newPassword: string,
) => {
  const password = md5Hex(newPassword);
  return done(
    await once({
      name: ['password', password],
      send: () =>
        post(ApiUrlTable.urlChangePass(), {
          token_id,
          oldPassword: md5Hex(oldPassword),
          newPassword: password,
        }),
      look: () =>
        checkPassword(newPassword).then(
          () => true,
          (error) => {
            if (error instanceof Unheard) throw error;
            return false;
          },
        ),
    }),
  );
};

/** For somebody who forgot his password and has just confirmed a code. */
export const changePasswordByPhone = (identifier: string, newPassword: string) =>
  authPost(ApiUrlTable.urlChangePassByPhone(), {
    password: md5Hex(newPassword),
    ...identityFields(identifier),
  });

/** Whether a captcha stands before the next code. */
export const checkShowCaptcha = (): Promise<boolean> =>
  get<boolean>(ApiUrlTable.checkShowCaptcha()).then(({ data }) => !!data);

export const sendOtpToEmail = (email: string) =>
  authPost(ApiUrlTable.urlGetOtpViaEmail(), { email });
export const activeEmailWithOTP = (otp: string, email: string) =>
  authPost(ApiUrlTable.urlActiveEmail(), { method: OTP_METHOD_EMAIL, otp, email });

/** Closes the account for good. */
export const removeAccount = (token_id: string) => post(ApiUrlTable.blockUser(), { token_id });

/** One sign-in of the account, as the phone described itself. */
export interface LoginHistoryEntry {
  /** JSON text, or plain text */
  device_login_info?: string;
  ip_login?: string;
  /** JSON text */
  latlng?: string;
  timecreate?: string;
}
export const getHistoryLoginUser = ({ token_id }: UserRecord) =>
  getP<LoginHistoryEntry[]>(ApiUrlTable.urlLoginHistory(), { token_id });
