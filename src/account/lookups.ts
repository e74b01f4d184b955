import { getUrlWithParams } from '../app/helpers/values';
import type { Reply, UserRecord } from '../app/records';
import { getAuthErrorByCode, LIST_AUTH_ERROR_CODE } from '../app/server/authErrors';
import { send } from '../app/server/exchange';
import { getURLWithSignSovelan } from '../app/server/sign';
import { ApiUrlTable } from '../app/server/urls';
import { settings } from '../app/settings';
import { translate } from '../app/texts/translate';
import { accountName, type Identity } from './codes';

// Questions about accounts. A refusal is an answer here, so they pass by the request client; they are not
// sent again to the backup address.

const NOT_REGISTERED = 42;

/** Gives the reply as it came, refused or not. Fails with a text for the person. */
async function ask<T>(url: string): Promise<Reply<T>> {
  const { text } = await send(getURLWithSignSovelan(url)).catch(({ message }) => {
    throw message;
  });
  try {
    return JSON.parse(text);
  } catch {
    throw translate('error_load_data');
  }
}

export const profileOfToken = (token_id: string) =>
  ask<UserRecord | null>(getUrlWithParams(ApiUrlTable.urlGetProfileByToken(), { token_id }));

/** Whether an account has this phone number or address. Fails with a text when it cannot be told. */
export async function isRegistered(identity: Identity): Promise<boolean> {
  const name = accountName(identity);
  const reply = await ask(
    identity.isPhone
      ? getUrlWithParams(ApiUrlTable.urlGetProfileByPhone(), { phone: name })
      : ApiUrlTable.urlGetProfileByEmail(name, settings.appRole),
  );
  if (reply.status) return true;
  const code = Number.parseInt(String(reply.error_code), 10);
  if (code === NOT_REGISTERED) return false;
  const known = LIST_AUTH_ERROR_CODE.includes(code) && getAuthErrorByCode(code);
  throw known || reply.message || translate('has_an_error');
}
