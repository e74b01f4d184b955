import { reported } from '../../platform/crashReports/fake';
import { FlagBaseUrl, FlagGlobal } from '../flags';
import { settings } from '../settings';
import { installTexts, setI18nConfig } from '../texts/translate';
import { NoAnswer, Unanswered, Unreadable } from './exchange';
import { AppError, RequestClient } from './RequestClient';
import { sovelanEncodeSign } from './sign';
import { ApiUrlTable } from './urls';

const [main = '', backup = ''] = settings.apiAddresses;
const url = `${main}v3/Room/updateRoom`;
const adding = `${main}v3/Room/addRoom`;
const LOST = new TypeError('fetch failed');

interface Sent {
  url: string;
  method: string;
  headers: Record<string, string>;
  body: BodyInit | null | undefined;
}
let sent: Sent[];

/** The servers answer in turn: with a status and a body, not at all, or late ("never"). */
function answerWith(...answers: ([status: number, body: unknown] | Error | 'never')[]) {
  sent = [];
  const fetchFake = (target: string, init: RequestInit = {}) => {
    const { method = 'GET', headers = {}, body } = init;
    sent.push({ url: target, method, headers: headers as Record<string, string>, body });
    const answer = answers.shift();
    if (answer === 'never') return new Promise(() => {});
    if (!answer || answer instanceof Error) return Promise.reject(answer ?? LOST);
    const [status, reply] = answer;
    const text = typeof reply === 'string' ? reply : JSON.stringify(reply);
    return Promise.resolve({ status, ok: status < 300, text: async () => text });
  };
  globalThis.fetch = fetchFake as unknown as typeof fetch;
}

const partsOf = (request?: Sent) => [...((request?.body ?? new FormData()) as FormData).entries()];

const online = { type: 'wifi', isConnected: true, isInternetReachable: true, details: null };
const good = { status: true, data: { id: 7 } };
const page = '<html>Bad gateway</html>';

const texts = () => ({
  noInternetText: 'No connection',
  noAnswerLookFirst: 'Look first',
  error_load_data: 'Not loaded',
  OtpCodeIncorrect: 'Wrong code',
});
installTexts({ en: texts, vi: texts, lo: texts, ja: texts });
setI18nConfig('en');

beforeEach(() => {
  FlagBaseUrl.index = 0;
  FlagGlobal.netInfo = online;
  FlagGlobal.bearerToken = null;
  reported.length = 0;
});
afterEach(() => jest.useRealTimers());

test('a form carries the role and the signature, after the fields in their order', async () => {
  answerWith([200, good]);
  await expect(RequestClient.post(url, { token_id: 't', name: 'Bếp', icon: 0 })).resolves.toEqual(
    good,
  );
  const fields = { token_id: 't', name: 'Bếp', icon: '0', app_role: `${settings.appRole}` };
  expect(sent).toHaveLength(1);
  expect(partsOf(sent[0])).toEqual(
    Object.entries({ ...fields, signature: sovelanEncodeSign(fields) }),
  );
});

test('a server that is down is reported without the query, and the backup takes over for good', async () => {
  answerWith([502, page], [200, good], [200, good]);
  await expect(RequestClient.get(`${url}?token_id=secret`)).resolves.toEqual(good);
  expect(reported).toEqual([`Error link: ${url} - status: 502`]);
  expect(sent[1]?.url.startsWith(`${backup}v3/Room/updateRoom?token_id=secret&`)).toBe(true);
  expect(sent[1]?.headers).toMatchObject({ 'Cache-Control': 'no-cache', Pragma: 'no-cache' });
  expect(ApiUrlTable.urlAddRoom()).toBe(`${backup}v3/Room/addRoom`);
});

const requests = {
  post: () => RequestClient.post(url, { a: 1 }),
  authPost: () => RequestClient.authPost(url, { a: 1 }),
  get: () => RequestClient.get(url),
  postJson: () => RequestClient.postJson(url, { a: 1 }),
  getFw: () => RequestClient.getFw(url),
};

test.each(Object.entries(requests))(
  '%s is tried twice and then fails with a text',
  async (_, ask) => {
    answerWith(LOST, LOST);
    await expect(ask()).rejects.toEqual(new NoAnswer());
    expect(sent.map((request) => request.url.split('?')[0])).toEqual([
      url,
      url.replace(main, backup),
    ]);

    answerWith([502, page], [502, page]);
    await expect(ask()).rejects.toEqual(new Unreadable('Not loaded'));
    answerWith([200, { status: false, message: 'Name is taken' }]);
    await expect(ask()).rejects.toBe('Name is taken');
  },
);

test('204 is an answer to a form, but not to a question', async () => {
  answerWith([204, '']);
  await expect(RequestClient.post(url, {})).rejects.toEqual(new Unreadable('Not loaded'));
  expect(sent).toHaveLength(1);
  answerWith([204, ''], [200, good]);
  await expect(RequestClient.get(url)).resolves.toEqual(good);
});

test('a request without an answer is asked again at the backup', async () => {
  jest.useFakeTimers();
  answerWith('never', [200, good]);
  const question = RequestClient.get(url);
  await jest.advanceTimersByTimeAsync(30_000);
  await expect(question).resolves.toEqual(good);
});

test.each([
  ['no answer', LOST, 1],
  ['a broken server', [502, page], 1],
  ['a page in place of the reply', [200, page], 0],
  ['a reply without its status', [200, { data: { id: 7 } }], 0],
  ['an empty reply', [200, null], 0],
] as const)(
  'what must not happen twice is sent once: after %s nobody knows',
  async (_, answer, next) => {
    answerWith(answer as never, [200, good]);
    const failure = await RequestClient.post(adding, { name: 'Loft' }).catch((error) => error);
    expect(failure).toBeInstanceOf(Unanswered);
    expect(`${failure}`).toBe('Look first');
    expect(sent).toHaveLength(1);
    expect(FlagBaseUrl.index).toBe(next);
  },
);

test('what was turned away goes to the backup, what never left the phone says so', async () => {
  answerWith([404, page], [200, good]);
  await expect(RequestClient.post(adding, {})).resolves.toEqual(good);
  FlagGlobal.netInfo = { ...online, type: 'none', isConnected: false };
  answerWith(LOST);
  await expect(RequestClient.post(adding, {})).rejects.toEqual(new NoAnswer());
  expect(sent).toHaveLength(1);
});

test('a caller in a hurry stops waiting, and the request goes on', async () => {
  jest.useFakeTimers();
  answerWith('never', [200, good]);
  const hurried = expect(RequestClient.getApiWithTimeout(url)).rejects.toBe('timeout');
  await jest.advanceTimersByTimeAsync(6000);
  await hurried;
  expect(FlagBaseUrl.index).toBe(0);
  await jest.advanceTimersByTimeAsync(24_000);
  expect(FlagBaseUrl.index).toBe(1);
});

test('the firmware list is asked with its token, also at the backup', async () => {
  answerWith([404, page], [200, good]);
  await RequestClient.getFw(url);
  const Authorization = `Bearer ${settings.firmwareListToken}`;
  expect(sent.map((request) => request.headers.Authorization)).toEqual([
    Authorization,
    Authorization,
  ]);
});

test('refusals of an account are told in the language of the app', async () => {
  answerWith([200, { status: false, error_code: '139', message: 'server' }]);
  await expect(RequestClient.authPost(url, {})).rejects.toBe('Wrong code');
  answerWith([200, { status: false, error_code: 42, message: 'server' }]);
  await expect(RequestClient.authPost(url, {})).rejects.toBe('server');
});

test('a plain text is an answer to JSON, the page of a broken server is not', async () => {
  answerWith([200, 'queued']);
  await expect(RequestClient.postJson(url, {})).resolves.toMatchObject({
    status: true,
    message: 'queued',
    isTextResponse: true,
  });
  answerWith([200, '{"a":1}']);
  await expect(RequestClient.postJson(url, {}, true, true)).resolves.toMatchObject({
    message: '{"a":1}',
  });
  answerWith([502, page], [502, page]);
  await expect(RequestClient.postJson(url, {}, true, true)).rejects.toEqual(
    new Unreadable('Not loaded'),
  );
});

test.each([
  ['a refusal', [[200, { status: false, error_code: 57, message: 'No' }]], 57, 'No'],
  ['a refusal without a word', [[200, { status: false }]], 4, 'UnKnow Error'],
  [
    'a missing page',
    [
      [404, page],
      [404, page],
    ],
    404,
    'UnKnow Error',
  ],
  ['a page in place of data', [[200, page]], 3, 'Not loaded'],
  ['no answer', [LOST, LOST], 2, 'Server Error'],
] as const)('%s has a code', async (_, answers, errorCode, message) => {
  answerWith(...(answers as unknown as Parameters<typeof answerWith>));
  const error = await RequestClient.getData(url, { a: 1 }).catch((reason) => reason);
  expect(error).toBeInstanceOf(AppError);
  expect(error).toMatchObject({ errorCode, message });
});

test('without internet the code is another one', async () => {
  FlagGlobal.netInfo = undefined;
  answerWith(LOST, LOST);
  await expect(RequestClient.postData(url, {})).rejects.toMatchObject({
    errorCode: 1,
    message: 'No connection',
  });
});

test('a form with a code for its failures succeeds at the backup', async () => {
  answerWith([404, page], [200, good]);
  await expect(RequestClient.postData(url, { a: 1 })).resolves.toEqual(good);
  expect(sent.map((request) => partsOf(request)[0])).toEqual([
    ['a', '1'],
    ['a', '1'],
  ]);
});

test('files go up in one form', async () => {
  const files = [1, 2].map((n) => ({ uri: `file://${n}`, type: 'image/jpg', name: `${n}.jpg` }));
  answerWith([200, good]);
  await RequestClient.uploadFile('https://images.example/upload.php', files, 15);
  const parts = partsOf(sent[0]);
  expect(parts.slice(0, 4)).toEqual([
    ['user_id', '15'],
    ['app_name', settings.appName],
    ['is_image', '1'],
    ['signature', settings.uploadSignature],
  ]);
  expect(parts.slice(4).map(([name, file]) => [name, (file as File).name])).toEqual([
    ['uploaded_file[]', '1.jpg'],
    ['uploaded_file[]', '2.jpg'],
  ]);
});

test('chat and store know the user by the bearer token', async () => {
  answerWith([200, good], [403, page]);
  await expect(RequestClient.getBearerToken(url)).rejects.toThrow('Lỗi xác thực!');
  expect(sent).toHaveLength(0);
  FlagGlobal.bearerToken = 'token';
  await expect(RequestClient.postBearerToken(url, { text: 'hi' })).resolves.toEqual(good);
  expect(sent[0]).toMatchObject({
    method: 'POST',
    body: '{"text":"hi"}',
    headers: { Authorization: 'Bearer token' },
  });
  await expect(RequestClient.getBearerToken(url)).rejects.toThrow('HTTP error! Status: 403');
});
