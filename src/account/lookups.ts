import { getUrlWithParams } from '../app/helpers/values';
import type { UserRecord } from '../app/records';
import { getAuthErrorByCode, LIST_AUTH_ERROR_CODE } from '../app/server/authErrors';
import { getURLWithSignSovelan } from '../app/server/sign';
import { ApiUrlTable } from '../app/server/urls';
import { settings } from '../app/settings';
import { translate } from '../app/texts/translate';
import { ask } from './ask';

const NOT_REGISTERED = 42;

export const profileOfToken = (token_id: string) =>
  ask<UserRecord | null>(
    getURLWithSignSovelan(getUrlWithParams(ApiUrlTable.urlGetProfileByToken(), { token_id })),
  );

async function isRegistered(url: string): Promise<boolean> {
  const reply = await ask(getURLWithSignSovelan(url));
  if (reply.status) return true;
  const code = Number.parseInt(String(reply.error_code), 10);
  if (code === NOT_REGISTERED) return false;
  const known = LIST_AUTH_ERROR_CODE.includes(code) && getAuthErrorByCode(code);
  throw known || reply.message || translate('has_an_error');
}

/** Whether an account has this phone number. Fails with a text when it cannot be told. */
export const checkPhoneExist = (phone: string) =>
  isRegistered(getUrlWithParams(ApiUrlTable.urlGetProfileByPhone(), { phone }));
/** The same for an e-mail address. */
export const handleCheckEmailOnServer = (email: string) =>
  isRegistered(ApiUrlTable.urlGetProfileByEmail(email, settings.appRole));
