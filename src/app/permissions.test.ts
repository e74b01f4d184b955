import { opened } from '../platform/openSettings/fake';
import { answers, asked, forgetPermissions } from '../platform/permissions/fake';
import { phoneInfo } from '../platform/phoneInfo';
import { type AlertRequest, setAlertHost } from './alert';
import * as phone from './helpers/phone';
import { installLifecycle } from './lifecycle';
import {
  openDetailApp,
  openSettingBleMyApp,
  requestCameraPermission,
  requestLocationPermission,
  requestMicPermission,
  requestNearbyDevicePermission,
  requestNotifyPermission,
} from './permissions';

const shown: AlertRequest[] = [];
setAlertHost((request) => void shown.push(request));

/** The answer that a request calls back with, or "nothing". */
const heard = async (request: (onAnswer: (...answer: unknown[]) => void) => unknown) => {
  const onAnswer = jest.fn();
  await request(onAnswer);
  await new Promise(setImmediate);
  return onAnswer.mock.calls[0] ?? 'nothing';
};

const onIos = () => {
  jest.replaceProperty(phone, 'isIos', true);
  jest.replaceProperty(phone, 'isAndroid', false);
};

beforeEach(() => {
  forgetPermissions();
  shown.length = 0;
  opened.length = 0;
  phoneInfo.apiLevel = 34;
});
afterEach(() => {
  jest.replaceProperty(phone, 'isIos', false);
  jest.replaceProperty(phone, 'isAndroid', true);
});

test('a coarse position is not enough', async () => {
  answers.ACCESS_FINE_LOCATION = 'denied';
  expect(await heard(requestLocationPermission)).toEqual([false]);
  answers.ACCESS_FINE_LOCATION = 'granted';
  expect(await heard(requestLocationPermission)).toEqual([true]);
});

test('older Androids need no permission for notices and nearby devices', async () => {
  phoneInfo.apiLevel = 30;
  expect(await requestNotifyPermission(false)).toBe(true);
  expect(await requestNearbyDevicePermission(true)).toBe(true);
  expect(asked).toEqual([]);
});

test('a refusal for good leads to the settings', async () => {
  expect(await requestNotifyPermission(true)).toBe(false);
  expect(asked).toEqual([]);
  answers.POST_NOTIFICATIONS = 'blocked';
  expect(await requestNotifyPermission(false)).toBe(false);
  shown[0]?.buttons[1]?.onPress?.();
  expect(opened).toEqual(['app']);
});

test('nearby devices: Android only looks, iOS asks and tells the Bluetooth layer', async () => {
  const onNearbyPermission = jest.fn();
  installLifecycle([{ onNearbyPermission }]);
  const onAllDenied = jest.fn();
  expect(await requestNearbyDevicePermission(false)).toBeUndefined();
  expect(await requestNearbyDevicePermission(true, onAllDenied)).toBe(false);
  expect(onAllDenied).toHaveBeenCalled();
  expect(onNearbyPermission).not.toHaveBeenCalled();
  onIos();
  expect(await requestNearbyDevicePermission(false)).toBe(true);
  expect(onNearbyPermission).toHaveBeenCalledWith(true);
});

test('the microphone calls back only when it may listen', async () => {
  expect(await heard(requestMicPermission)).toEqual([true]);
  answers.RECORD_AUDIO = 'denied';
  expect(await heard(requestMicPermission)).toBe('nothing');
  expect(shown).toHaveLength(1);
  onIos();
  expect(await heard(requestMicPermission)).toEqual([]);
});

test('limited access to the camera is none', async () => {
  onIos();
  answers.iosCamera = 'limited';
  expect(await heard(requestCameraPermission)).toEqual([false]);
});

test('pages of the settings', () => {
  openDetailApp();
  openSettingBleMyApp();
  onIos();
  openDetailApp();
  openSettingBleMyApp();
  expect(opened).toEqual(['app', 'App-Prefs:root=WIFI', 'app-settings:']);
});
