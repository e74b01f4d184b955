import {
  getPswTTlockByUsernameWithoutCodeCompany,
  getUsernameTTlock,
  getUsernameTTlockWithCodeCompany,
  getUsernameVizoCamera,
} from '../../app/cloudNames';
import { FlagGlobal } from '../../app/flags';
import { equalVal } from '../../app/helpers/values';
import type { UserRecord } from '../../app/records';
import { NoAnswer, send, Unanswered, Unreadable } from '../../app/server/exchange';
import { readData } from '../../app/server/read';
import { currentUser } from '../../app/session';
import { settings } from '../../app/settings';
import { type LockCloudLogin, setDataUserTTlock } from '../../app/slices/setting';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { serverNow } from '../../app/time';
import type { LockCloudForms, LockCloudPath } from '../../platform/lockSdk/forms';

/** ms for which a login holds: 90 days */
const HOLDS = 90 * 24 * 3600 * 1000;

type Form = Record<string, string | number | undefined>;
interface CloudReply {
  /** 0 or absent when it has worked */
  errcode?: number;
  errmsg?: string;
  [member: string]: unknown;
}

const encodeFormData = (form: Form) =>
  Object.entries(form)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
    .join('&');

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** By these nothing is changed, or nothing that matters: an account is made once only. */
const QUESTIONS = /list|getPassage|token$|register$/i;

/** Tokens and passwords travel in the body: addresses end up in logs. */
async function post(path: string, form: Form): Promise<CloudReply> {
  const isQuestion = QUESTIONS.test(path);
  const { text } = await send(settings.services.lockCloud + path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: encodeFormData(form),
  }).catch(() => {
    // What was to be changed may have been done all the same.
    throw isQuestion || !FlagGlobal.netInfo?.isConnected ? new NoAnswer() : new Unanswered();
  });
  const reply = parse(text);
  // Nothing, or something else than a record, says nothing of what was done.
  if (typeof reply !== 'object' || reply === null || Array.isArray(reply))
    throw isQuestion ? new Unreadable() : new Unanswered();
  return readData(path, reply) as CloudReply;
}

const { clientId, clientSecret } = settings.lockCloud;

const passwordOf = (user: UserRecord) =>
  getPswTTlockByUsernameWithoutCodeCompany(getUsernameVizoCamera(user));

/** The cloud tells in words only that it no longer takes a token. */
const isAboutToken = (error: unknown) => typeof error === 'string' && /token/i.test(error);

/**
 * The client of the lock platform's cloud. It signs the user in when a request needs it, with an account whose
 * name and password follow from his own.
 */
export class TTlockAPIs_ {
  private static token = '';
  /** ms since the epoch */
  private static endsAt = 0;
  private static login?: Promise<void>;

  /** Takes up the login that the phone has kept; null ends it. */
  static restore(login: LockCloudLogin | null) {
    TTlockAPIs_.token = login?.access_token ?? '';
    TTlockAPIs_.endsAt = new Date(login?.dateExp ?? 0).getTime();
  }

  /** Fails with a text of the cloud, or with one about the connection. */
  static async callApiWithToken<P extends LockCloudPath>(path: P, form: LockCloudForms[P]) {
    const ask = async () => {
      const known = { clientId, accessToken: TTlockAPIs_.token, date: serverNow() };
      const reply = await post(path, { ...known, ...(form as Form) });
      if (reply.errcode) throw reply.errmsg || translate('has_an_error');
      return reply;
    };
    if (!TTlockAPIs_.token || Date.now() > TTlockAPIs_.endsAt) await TTlockAPIs_.refreshTokens();
    try {
      return await ask();
    } catch (error) {
      if (!isAboutToken(error)) throw error;
      await TTlockAPIs_.refreshTokens();
      return ask();
    }
  }

  /** Signs the user in. Whoever needs that at the same time waits for the same login. */
  static refreshTokens(): Promise<void> {
    TTlockAPIs_.login ??= signIn().finally(() => {
      TTlockAPIs_.login = undefined;
    });
    return TTlockAPIs_.login;
  }

  /** Gives somebody an account. One that he has already stays as it is. */
  static async register(user: UserRecord): Promise<void> {
    await post('v3/user/register', {
      ...{ clientId, clientSecret },
      username: getUsernameTTlock(user),
      password: passwordOf(user),
      date: serverNow(),
    });
  }
}

async function signIn() {
  const user = currentUser();
  if (!user) throw translate('tokenSessionTimeOut');
  const ask = () =>
    post('oauth2/token', {
      ...{ clientId, clientSecret },
      ...{ username: getUsernameTTlockWithCodeCompany(user), password: passwordOf(user) },
    });
  let reply = await ask();
  if (!reply.access_token) {
    // He may be marked as registered though the cloud was out of reach at that moment.
    await TTlockAPIs_.register(user);
    reply = await ask();
  }
  if (!reply.access_token) throw reply.errmsg || translate('has_an_error');
  // He may have signed out meanwhile.
  if (!equalVal(currentUser()?.id, user.id)) throw translate('tokenSessionTimeOut');
  const login = { ...reply, dateExp: new Date(Date.now() + HOLDS).toISOString() };
  appStore.dispatch(setDataUserTTlock(login as unknown as LockCloudLogin));
}
