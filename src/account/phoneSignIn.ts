import { settings } from '../app/settings';
import { translate } from '../app/texts/translate';
import { ask } from './ask';

/** A code that was sent and can be confirmed. It ends with the screen that asked for it. */
export interface Confirmation {
  confirm(code: string): Promise<void>;
}

export const SESSION_EXPIRED = 'auth/session-expired';
const TOO_MANY_REQUESTS = 'auth/too-many-requests';

/** The service sends no further code to this number for a while. */
export class CodeLimit extends Error {}

async function post<T>(path: string, fields: Record<string, string>): Promise<T> {
  const reply = await ask<T>(settings.services.phoneSignIn + path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(fields),
  });
  if (reply.error_code === TOO_MANY_REQUESTS) throw new CodeLimit();
  if (reply.error_code === SESSION_EXPIRED) throw SESSION_EXPIRED;
  if (!reply.status) throw reply.message || translate('has_an_error');
  return reply.data;
}

/** Asks the phone-number sign-in service to send a code by SMS. */
export async function sendCodeToPhone(phone: string): Promise<Confirmation> {
  const session = await post<string>('sendCode', { phone });
  return { confirm: (code) => post('confirmCode', { session, code }) };
}
