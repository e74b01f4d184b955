import { Secure } from '../app/secure';
import { Unheard } from '../app/server/exchange';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { translate } from '../app/texts/translate';
import { type Confirmation, SESSION_EXPIRED } from './phoneSignIn';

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

/** Refusals of a code are told alike, whoever sent it. */
const refused = (error: unknown): never => {
  if (error instanceof Unheard) throw error;
  throw translate(error === SESSION_EXPIRED ? 'otpExpired' : 'code_error');
};

/** Fails with a text for the person unless the server has sent this code to the number. */
export const ConfirmOtpFromSms = (phone: string, otp: string, method: number) =>
  RequestClient.authPost(ApiUrlTable.urlReConfirmOTP(), { phone, otp, method }).catch(refused);

/** The same for a code of the phone-number service. */
export async function confirmCode(code: string, confirmation: Confirmation | undefined) {
  // It was sent before the app was closed: only a new one can be confirmed.
  if (!confirmation) throw translate('otpExpired');
  await confirmation.confirm(code).catch(refused);
}
