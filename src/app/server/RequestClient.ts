import { uploads } from '../../platform/uploads';
import type { PickedFile } from '../../platform/uploads/types';
import { FlagGlobal } from '../flags';
import { getUrlWithParams } from '../helpers/values';
import type { Reply } from '../records';
import { myToken } from '../session';
import { settings } from '../settings';
import { translate } from '../texts/translate';
import { getAuthErrorByCode } from './authErrors';
import {
  type Answer,
  exchange,
  NoAnswer,
  SERVER_ERROR,
  send,
  settle,
  Unanswered,
  Unheard,
  Unreadable,
  UPLOAD_LIMIT,
  withReadData,
} from './exchange';
import { getURLWithSignSovelan, sovelanEncodeSign } from './sign';

/** The fields of a request, in the order in which they are sent. Leave absent ones out. */
export type Params = Readonly<Record<string, string | number | boolean | PickedFile>>;

/** 1 no internet, 2 server out of reach, 3 reply is not JSON, 4 other; else the server's or the HTTP code. */
export class AppError extends Error {
  constructor(
    readonly errorCode: number | string,
    message = '',
  ) {
    super(message);
  }
}

type Headers = Record<string, string>;
const JSON_HEADERS: Headers = { Accept: 'application/json', 'Content-Type': 'application/json' };
/** The second attempt must not be answered from a cache. */
const headersOf = (isFirst: boolean, headers: Headers = {}): Headers =>
  isFirst ? headers : { ...headers, 'Cache-Control': 'no-cache', Pragma: 'no-cache' };

async function formOf(params: Params) {
  const form = new FormData();
  for (const [name, value] of Object.entries(params)) {
    if (typeof value === 'object' && value !== null) await uploads.append(form, name, value);
    else form.append(name, String(value));
  }
  return form;
}

async function signedForm(params: Params): Promise<RequestInit> {
  const fields = { ...params, app_role: settings.appRole };
  const signature = sovelanEncodeSign(fields);
  return { method: 'POST', body: await formOf({ ...fields, signature }) };
}

const isOk = (answer: Answer) => answer.isOk;
const is200 = (answer: Answer) => answer.status === 200;

const refusalOf = (reply: Reply | null) => reply?.message || translate('has_an_error');
const accountRefusalOf = (reply: Reply | null) =>
  getAuthErrorByCode(reply?.error_code) ?? refusalOf(reply);

function parse<T>(text: string): Reply<T> | null {
  try {
    return JSON.parse(text);
  } catch {
    // What a parser says helps nobody.
    throw new Unreadable();
  }
}

/** A server that refuses says so; a reply without its word on that has lost a piece. */
const isRefusal = (reply: Reply | null) => reply?.status === false || reply?.status === 0;

function readReply<T>({ text }: Answer, textOf = refusalOf): Reply<T> {
  const reply = parse<T>(text);
  if (reply?.status) return reply;
  throw isRefusal(reply) ? new Error(textOf(reply)) : new Unreadable(textOf(reply));
}

/** Callers get a text that they can show, or `Unheard`, which shows as one. */
const failWithText = (error: unknown): never => {
  throw error instanceof Error && !(error instanceof Unheard) ? error.message : error;
};

async function post<T = unknown>(url: string, params: Params, retry = true): Promise<Reply<T>> {
  const form = await signedForm(params);
  return exchange<Reply<T>>(url, {
    init: { ...form, headers: headersOf(retry) },
    isGood: isOk,
    read: (answer) => readReply(answer),
    again: retry ? (backup) => post(backup, params, false) : undefined,
  }).catch(failWithText);
}

/** A form from the signed-in user: his token goes with it. */
const asUser = <T = unknown>(url: string, fields: Params = {}): Promise<Reply<T>> =>
  RequestClient.post<T>(url, { token_id: myToken(), ...fields });

/** A login, a registration or a new password: known refusals are told in the app's own words. */
async function authPost<T = unknown>(url: string, params: Params, retry = true): Promise<Reply<T>> {
  return exchange<Reply<T>>(url, {
    init: await signedForm(params),
    isGood: is200,
    read: (answer) => readReply(answer, accountRefusalOf),
    again: retry ? (backup) => post(backup, params, false) : undefined,
  }).catch(failWithText);
}

async function get<T = unknown>(url: string, retry = true): Promise<Reply<T>> {
  return exchange<Reply<T>>(getURLWithSignSovelan(url), {
    init: { headers: headersOf(retry) },
    isGood: is200,
    read: (answer) => readReply(answer),
    again: retry ? (backup) => get(backup, false) : undefined,
  }).catch(failWithText);
}

const getP = <T = unknown>(url: string, params: Params) => get<T>(getUrlWithParams(url, params));

/** Gives up waiting after 6 s; the request itself goes on. */
function getApiWithTimeout<T = unknown>(url: string, retry = true): Promise<Reply<T>> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject('timeout'), 6000);
    get<T>(url, retry)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
}

/** The firmware list. */
function getFw<T = unknown>(url: string, retry = true): Promise<Reply<T>> {
  const headers = { ...JSON_HEADERS, Authorization: `Bearer ${settings.firmwareListToken}` };
  return exchange<Reply<T>>(url, {
    init: { headers: headersOf(retry, headers) },
    isGood: is200,
    read: (answer) => readReply(answer),
    again: retry ? (backup) => getFw(backup, false) : undefined,
    isReported: false,
  }).catch(failWithText);
}

/** The reply of a JSON request. Some services answer with a plain text in place of a record. */
interface JsonReply<T> extends Reply<T> {
  isTextResponse?: boolean;
}

function postJson<T = unknown>(
  url: string,
  body: object,
  retry = true,
  asText = false,
): Promise<JsonReply<T>> {
  const textReply = { status: true, data: undefined as T };
  return exchange<JsonReply<T>>(url, {
    init: { method: 'POST', headers: headersOf(retry, JSON_HEADERS), body: JSON.stringify(body) },
    isGood: isOk,
    read(answer) {
      if (answer.isOk && asText) return { ...textReply, message: answer.text };
      // The page that a broken server shows is no answer.
      if (answer.isOk && !isJson(answer.text))
        return { ...textReply, message: answer.text, isTextResponse: true };
      return readReply(answer);
    },
    again: retry ? (backup) => postJson(backup, body, false, asText) : undefined,
  }).catch(failWithText);
}

function isJson(text: string) {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

const UNKNOWN = 'UnKnow Error';

function readCoded<T>({ text, isOk, status }: Answer): Reply<T> {
  if (!isOk) throw new AppError(status, UNKNOWN);
  const reply = parse<T>(text);
  if (reply?.status) return reply;
  throw new AppError(reply?.error_code || 4, reply?.message || UNKNOWN);
}

function codedError(error: unknown): AppError | Unanswered {
  if (error instanceof AppError || error instanceof Unanswered) return error;
  if (error instanceof Unreadable) return new AppError(3, error.message);
  if (!(error instanceof NoAnswer)) return new AppError(4, (error as Error)?.message || UNKNOWN);
  const { isConnected, isInternetReachable } = FlagGlobal.netInfo ?? {};
  return isConnected && isInternetReachable
    ? new AppError(2, 'Server Error')
    : new AppError(1, error.message);
}

/** Requests whose failures are told apart by a code. */
function fetchData<T>(url: string, init?: RequestInit, retry = true): Promise<Reply<T>> {
  return exchange<Reply<T>>(getURLWithSignSovelan(url), {
    init,
    isGood: is200,
    read: readCoded,
    again: retry ? (backup) => fetchData(backup, init, false) : undefined,
    isReported: false,
  }).catch((error) => {
    throw codedError(error);
  });
}

const getData = <T = unknown>(url: string, params: Params) =>
  fetchData<T>(getUrlWithParams(url, params));
const postData = async <T = unknown>(url: string, params: Params) =>
  fetchData<T>(url, await signedForm(params));

/** Speaks to a door on the door's own access point: no signature, and its answer is a plain text. */
const postApiRequestControlDoor = async (url: string, params: Params) =>
  send(url, { method: 'POST', body: await formOf(params) }).then(
    (answer) => answer.text,
    failWithText,
  );

async function uploadFile<T = unknown>(
  url: string,
  files: readonly PickedFile[],
  userId: string | number,
  isImage = '1',
): Promise<Reply<T>> {
  const form = await formOf({
    user_id: userId,
    app_name: settings.appName,
    is_image: isImage,
    signature: settings.uploadSignature,
  });
  for (const file of files) await uploads.append(form, 'uploaded_file[]', file);
  return send(url, { method: 'POST', body: form }, UPLOAD_LIMIT)
    .then((answer) => readReply<T>(answer))
    .catch(failWithText);
}

/** Requests to the chat and the store, which know the user by the bearer token. */
async function withBearerToken<T>(url: string, missing: string, init?: RequestInit): Promise<T> {
  if (!FlagGlobal.bearerToken) throw new Error(missing);
  const headers = {
    'Content-Type': 'application/json',
    Authorization: `Bearer ${FlagGlobal.bearerToken}`,
  };
  return settle(url, async () => {
    const answer = await send(url, { ...init, headers });
    if (answer.status >= SERVER_ERROR) throw new Unreadable(`HTTP error! Status: ${answer.status}`);
    if (!answer.isOk) throw new Error(`HTTP error! Status: ${answer.status}`);
    return withReadData(url, parse(answer.text) as T);
  });
}

const getBearerToken = <T = Reply>(url: string) =>
  withBearerToken<T>(url, 'Lỗi xác thực! Vui lòng đăng nhập lại!');
const postBearerToken = <T = Reply>(url: string, body: object) =>
  withBearerToken<T>(url, 'Lỗi xác thực token. Vui lòng đăng nhập lại!', {
    method: 'POST',
    body: JSON.stringify(body),
  });

/** All that the app asks of the maker's servers. */
export const RequestClient = {
  post,
  asUser,
  get,
  getApiWithTimeout,
  getP,
  getData,
  postData,
  postJson,
  getFw,
  postApiRequestControlDoor,
  uploadFile,
  authPost,
  getBearerToken,
  postBearerToken,
};
