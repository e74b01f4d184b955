import { act, renderHook, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { FORGOT_PASSWORD } from '../../app/constants/codes';
import { addFlashHost } from '../../app/flash';
import { settings } from '../../app/settings';
import { appStore } from '../../app/store';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { features } from '../../features';
import { install } from '../../install';
import { stored } from '../../platform/storage/fake';
import type { Identity } from '../codes';
import { useCodeFlow } from './useCodeFlow';

const phone: Identity = { isPhone: true, value: '+84912345678' };
const [SERVICE, SMS, ZALO] = [1, 2, 3];

/** What was asked of the servers: the last part of each address with the wanted way. */
let asked: string[];
let replies: Record<string, object>;
let shown: string[];

beforeAll(() => {
  install(features);
  setI18nConfig('en');
  addFlashHost({ show: ({ description }) => shown.push(description) });
});
beforeEach(() => {
  stored.clear();
  asked = [];
  shown = [];
  replies = {};
  settings.appRole = 1;
  global.fetch = jest.fn(async (address, init) => {
    const path = String(address).split('?')[0]?.split('/').pop() ?? '';
    const way = init?.body instanceof FormData ? init.body.get('method') : null;
    if (path !== 'checkShowCaptcha') asked.push(way ? `${path} ${way}` : path);
    return new Response(JSON.stringify(replies[path] ?? { status: true, data: way }));
  });
});

const render = () =>
  renderHook(() => useCodeFlow({ screen: 'forgotPassword', purpose: FORGOT_PASSWORD }), {
    wrapper: ({ children }) => <Provider store={appStore as never}>{children}</Provider>,
  });
const open = () => render().result;

async function openAt(data: number) {
  replies.getOtp = { status: true, data };
  const flow = open();
  await act(() => flow.current.start(phone, async () => true));
  return flow;
}

test('the server sends the first code, and every later one by SMS', async () => {
  const flow = await openAt(ZALO);
  expect(flow.current).toMatchObject({ step: 2, method: ZALO, time: 60 });
  replies.getOtp = { status: true, data: SMS };
  await act(() => flow.current.resend());
  expect(flow.current.method).toBe(SMS);
  expect(asked).toEqual(['getOtp 1', 'getOtp 2']);
});

test('a number that the phone service refuses gets its code by Zalo, and a place to type it', async () => {
  replies.sendCode = { status: false, error_code: 'auth/too-many-requests' };
  const flow = await openAt(SERVICE);
  expect(asked).toEqual(['getOtp 1', 'sendCode', 'getOtp 3']);
  expect(flow.current).toMatchObject({ step: 2, method: ZALO });
});

test('a build without other ways says that no more codes come, and asks once', async () => {
  settings.appRole = 2;
  replies.sendCode = { status: false, error_code: 'auth/too-many-requests' };
  const flow = await openAt(SERVICE);
  expect(asked).toEqual(['sendCode']);
  expect(flow.current.step).toBe(1);
  expect(shown).toEqual([translate('codeLimit')]);
});

test('an expired check proves nothing', async () => {
  const flow = await openAt(SERVICE);
  replies.confirmCode = { status: false, error_code: 'auth/session-expired' };
  act(() => flow.current.setCode('123456'));
  await act(() => flow.current.checkConfirmCode());
  expect(flow.current).toMatchObject({
    step: 2,
    code: '123456',
    codeError: translate('otpExpired'),
  });
  replies.confirmCode = { status: true };
  await act(() => flow.current.checkConfirmCode());
  expect(flow.current.step).toBe(3);
});

test('a code that waits is taken up again; one of the phone service must be sent anew', async () => {
  await openAt(SERVICE);
  const flow = open();
  await waitFor(() => expect(flow.current.step).toBe(2));
  expect(flow.current).toMatchObject({ identity: phone, method: SERVICE, time: 60 });
  await act(() => flow.current.checkConfirmCode());
  expect(flow.current).toMatchObject({ step: 2, codeError: translate('otpExpired'), time: 0 });
  replies.getOtp = { status: true, data: ZALO };
  await act(() => flow.current.resend());
  expect(flow.current.method).toBe(ZALO);
});

test('a code that could not be sent is told, and may be asked for at once', async () => {
  const flow = await openAt(ZALO);
  global.fetch = jest.fn(async () => new Response('<h1>502</h1>', { status: 502 }));
  await act(() => flow.current.resend());
  expect(shown).toHaveLength(1);
  expect(flow.current).toMatchObject({ method: ZALO, isBusy: false });
});

test('presses while a request runs do nothing', async () => {
  replies.getOtp = { status: true, data: ZALO };
  const flow = open();
  await act(() => Promise.all([1, 2, 3].map(() => flow.current.start(phone, async () => true))));
  expect(asked).toEqual(['getOtp 1']);
});

test('whoever leaves before the server has answered gets no code', async () => {
  const { result, unmount } = render();
  let answer = (_isAllowed: boolean) => {};
  const check = () => new Promise<boolean>((done) => (answer = done));
  act(() => void result.current.start(phone, check));
  unmount();
  await act(async () => answer(true));
  expect(asked).toEqual([]);
});
