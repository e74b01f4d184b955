import { FlagBaseUrl, FlagGlobal } from '../flags';
import { settings } from '../settings';
import { NoAnswer, REQUEST_LIMIT, Unanswered } from './exchange';
import { RequestClient } from './RequestClient';
import { isDeclared } from './read';
import { ApiUrlTable, getBaseApi, isSentOnce } from './urls';

// Every address of the maker's API and of his other services, also one that was added yesterday.
const [main = '', backup = ''] = FlagBaseUrl.list;
const { setBaseUrl: _, ...builders } = ApiUrlTable;
const places = [getBaseApi(), ...Object.values(settings.services)];
/** Pictures and the scripts that take them are no requests with records. */
const isRequest = (url = '') =>
  places.some((place) => url.startsWith(place) && url !== place) && !url.includes('/images/');
const addresses = Object.entries(builders as Record<string, (...values: never[]) => unknown>)
  .map(([name, build]) => [name, String(build(...(['1', '2', '3', '4', '5', '6'] as never[])))])
  .filter((entry): entry is [string, string] => isRequest(entry[1]));

let sent: string[] = [];
const answerWith = (answer: () => Promise<unknown>) => {
  sent = [];
  globalThis.fetch = ((url: string) => {
    sent.push(url);
    return answer();
  }) as never;
};
const reply = (text: string) => async () => ({ status: 200, ok: true, text: async () => text });

beforeEach(() => {
  FlagBaseUrl.index = 0;
  FlagGlobal.netInfo = {
    type: 'wifi',
    isConnected: true,
    isInternetReachable: true,
    details: null,
  };
});

test('the list of addresses is there', () => expect(addresses.length).toBeGreaterThan(290));

test('somebody has said what the answer to each question holds', () => {
  const isQuestion = (url: string) =>
    /\/(get|check|search|init|parse)\w*$/.test(url.split('?')[0] ?? '');
  const questions = addresses.filter(([, url]) => isQuestion(url));
  expect(questions.filter(([, url]) => !isDeclared(url)).map(([, url]) => url)).toEqual([]);
});

test('what adds something is sent once', () => {
  // These set what belongs to something that is there already: twice is as good as once.
  const settings =
    /\/(add(Meta|Camera|Device|ToDevice|Rate|(Multi)?Unlock)|register|\w+TimeLimit)$/;
  const adding = addresses.filter(([, url]) => {
    const [path = ''] = url.split('?');
    return /\/(add|create|invite|share|send|register)[A-Z]?\w*$/.test(path) && !settings.test(path);
  });
  expect(adding.filter(([, url]) => !isSentOnce(url)).map(([name]) => name)).toEqual([]);
});

const lost = {
  cut: () => Promise.reject(new TypeError('cut')),
  late: () =>
    new Promise((ready) => {
      setTimeout(() => ready(reply('{"status":true}')()), REQUEST_LIMIT + 1);
    }),
};
test.each(addresses)('%s without an answer in time', async (_, url) => {
  jest.useFakeTimers();
  for (const answer of Object.values(lost)) {
    FlagBaseUrl.index = 0;
    answerWith(answer);
    const asked = RequestClient.post(url, { a: 1 }).catch((error) => error);
    await jest.advanceTimersByTimeAsync(2 * REQUEST_LIMIT + 2);
    const failure = await asked;
    if (isSentOnce(url)) {
      expect(failure).toBeInstanceOf(Unanswered);
      expect(sent).toEqual([url]);
    } else {
      expect(failure).toBeInstanceOf(NoAnswer);
      expect(sent).toEqual([url, url.replace(main, backup)]);
    }
  }
  jest.useRealTimers();
});

const damages = ['', 'null', '[]', '7', '"x"', '{', '<html>', '{"data":1}', '{"status":null}'];
test.each(addresses)('%s with a damaged answer is not done', async (_, url) => {
  for (const text of damages) {
    answerWith(reply(text));
    const failure = await RequestClient.post(url, { a: 1 }).then(
      () => 'done',
      (error) => error,
    );
    expect([text, failure]).not.toEqual([text, 'done']);
    // Nobody has refused it either.
    if (isSentOnce(url)) expect(failure).toBeInstanceOf(Unanswered);
    expect(sent).toHaveLength(1);
  }
});

const data = ['null', '[]', '{}', '7', '"x"', '[null]', '[{}]', '[[null]]', '{"rooms":null}'];
test.each(addresses)('%s with damaged data fails nobody', async (_, url) => {
  for (const text of data) {
    answerWith(reply(`{"status":true,"data":${text}}`));
    const { data: read } = await RequestClient.post(url, { a: 1 });
    if (Array.isArray(read)) expect(read).not.toContain(null);
  }
});
