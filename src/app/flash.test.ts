import {
  addFlashHost,
  type Flash,
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
  forgetFlash,
  showFailure,
  showMessageSuccess,
} from './flash';

const mount = () => {
  const shown: Flash[] = [];
  const host = { show: (flash: Flash) => void shown.push(flash) };
  return { shown, host, unmount: addFlashHost(host) };
};
beforeEach(() => jest.useFakeTimers());
afterEach(forgetFlash);

test('a banner shows on the newest host and moves down when that closes', () => {
  const screen = mount();
  const dialog = mount();
  flashMessageShowSuccess('saved');
  expect(screen.shown).toEqual([]);
  expect(dialog.shown).toMatchObject([{ description: 'saved', kind: 'success', duration: 2500 }]);

  jest.advanceTimersByTime(500);
  dialog.unmount();
  expect(screen.shown).toMatchObject([{ description: 'saved', duration: 2000 }]);

  const later = mount();
  jest.advanceTimersByTime(3000);
  later.unmount();
  expect(screen.shown).toHaveLength(1);
  screen.unmount();
});

test('a banner that comes before the first host waits for it', () => {
  flashMessageShowWarning('early');
  const { shown, unmount } = mount();
  expect(shown).toMatchObject([{ description: 'early' }]);
  unmount();

  jest.advanceTimersByTime(3000);
  const reopened = mount();
  expect(reopened.shown).toEqual([]);
  reopened.unmount();
});

test('a banner for one host shows there or nowhere', () => {
  const { shown, host, unmount } = mount();
  flashMessageShowWarning('here', { current: host });
  flashMessageShowWarning('closed', { current: null });
  expect(shown.map((flash) => flash.description)).toEqual(['here']);
  unmount();
});

test.each([
  ['SyntaxError: JSON Parse error: Unexpected token', 'error_load_data'],
  [new SyntaxError("Unexpected token '<'"), 'error_load_data'],
  [`Unexpected token 'B', "Bad Gateway" is not valid JSON`, 'error_load_data'],
  [new SyntaxError('Unexpected end of JSON input'), 'error_load_data'],
  [new TypeError('x is not a function'), 'TypeError: x is not a function'],
  [Object.assign(new Error('No right to do this'), { errorCode: 57 }), 'No right to do this'],
  ['wrong password', 'wrong password'],
  [null, ''],
  [undefined, ''],
])('the error %p reads %p', (error, text) => {
  const { shown, unmount } = mount();
  flashMessageShowError(error);
  // Without installed texts a key shows itself.
  expect(shown).toMatchObject([{ title: 'error', description: text, kind: 'danger' }]);
  unmount();
});

test('the older banners ignore what is no text', () => {
  const { shown, unmount } = mount();
  showMessageSuccess(5);
  showMessageSuccess('');
  showMessageSuccess('ok');
  showMessageSuccess('ok', { title: '' });
  expect(shown.map((flash) => flash.title)).toEqual(['success', '']);
  unmount();
});

test('a failure that may pass can be tried again; another one leads to what helps, or only tells', () => {
  const { shown, unmount } = mount();
  const again = jest.fn();
  // Without installed texts a key shows itself.
  for (const error of ['noInternetText', 'wrong password', 'bluetooth.turnOn'])
    showFailure(error, again);
  expect(shown.map(({ step }) => step?.text)).toEqual([
    'retry',
    undefined,
    'permission.turnOnBluetooth',
  ]);
  shown[0]?.step?.onPress();
  expect(again).toHaveBeenCalledTimes(1);
  unmount();
});
