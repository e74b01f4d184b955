import { OTP_METHOD_EMAIL, OTP_METHOD_FIREBASE } from '../app/constants/codes';
import { Secure } from '../app/secure';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { translate } from '../app/texts/translate';
import { type Confirmation, SESSION_EXPIRED } from './phoneSignIn';
import { activeEmailWithOTP } from './requests';

/** Who is to prove himself: a phone number as "+84912345678", or an e-mail address. */
export interface Identity {
  isPhone: boolean;
  value: string;
}

/** The name of his account; those of Vietnamese numbers begin with 0. */
export const accountName = ({ isPhone, value }: Identity) =>
  isPhone ? value.replace(/^\+84/, '0') : value;

/** Asks for a code by this way; the answer names the way that the server chose. */
export const sendByMethodOTP = (phone: string, method: number, type: string) =>
  RequestClient.authPost<number | string>(ApiUrlTable.urlGetOTPEncrypt(), {
    phone,
    method,
    type,
    // Shows the server that the request comes from the app.
    key: Secure.base64EncryptByDevicesId(phone + phone, phone),
  }).then(({ data }) => Number(data));

// A request that got no readable answer says nothing about the code.
const isOutage = (error: unknown) =>
  [translate('noInternetText'), translate('error_load_data')].includes(String(error)) ||
  /JSON|Unexpected token/.test(String(error));

/** Fails with a text for the person unless this code was sent to him. */
export async function confirmCode(
  { value }: Identity,
  code: string,
  method: number,
  confirmation?: Confirmation,
): Promise<void> {
  if (method === OTP_METHOD_EMAIL) return void (await activeEmailWithOTP(code, value));
  try {
    if (method !== OTP_METHOD_FIREBASE)
      await RequestClient.authPost(ApiUrlTable.urlReConfirmOTP(), {
        phone: value,
        otp: code,
        method,
      });
    else if (confirmation) await confirmation.confirm(code);
    // The code was asked for before the app was closed: a new one can be.
    else throw SESSION_EXPIRED;
  } catch (error) {
    if (isOutage(error)) throw error;
    throw translate(error === SESSION_EXPIRED ? 'otpExpired' : 'code_error');
  }
}
